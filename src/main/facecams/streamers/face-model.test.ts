/*
 * Checks which recogniser reaches the analysis process, and with which colours. A local server
 * hands out a few bytes as the model, and a mock in place of the process records what it is asked.
 * `buildWith` loads the module under test anew for each kind of build, while all of them share one
 * temporary folder for user data.
 */
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { buildSettings } from '../../build-settings.ts';

const asked = vi.fn();
vi.mock('../analysis-process.ts', () => ({
  facecamProcessReady: async () => true,
  // Runs the teaching straight away, so that its result is what `loadFaceModel` returns.
  teachFaces: (teach: () => Promise<boolean>) => teach(),
  askFacecamProcess: asked,
}));

const model = Buffer.from('a model of its own');
const sha256 = createHash('sha256').update(model).digest('hex');
const server = createServer((_, answer) => answer.end(model));
const folder = mkdtempSync(join(tmpdir(), 'strovia-face-model-'));

beforeAll(async () => {
  await once(server.listen(0, '127.0.0.1'), 'listening');
  vi.stubEnv('STROVIA_USER_DATA', folder);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterAll(() => {
  server.close();
  rmSync(folder, { recursive: true });
});
beforeEach(() => asked.mockReset().mockResolvedValue({ ok: true }));

/** The application of a build that has a recogniser of its own, or none. */
async function buildWith(digest: string | null) {
  // A module already loaded would keep its earlier build settings, so the cache is cleared before
  // the new ones are put in place and imported.
  vi.resetModules();
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/face.onnx`;
  const faceModel = digest === null ? null : { address, bytes: model.length, sha256: digest };
  vi.doMock('../../build-settings.ts', () => ({ buildSettings: { ...buildSettings, faceModel } }));
  return import('./face-model.ts');
}

test('the recogniser that comes along is used, unless a build has its own', async () => {
  const shipped = await buildWith(null);
  await shipped.downloadFaceModel();
  expect(await shipped.loadFaceModel()).toBe(true);
  expect(asked).toHaveBeenCalledWith('sface', { model: expect.any(Uint8Array), colours: 'centred' });

  // The served bytes don't match this digest. The download then only warns instead of throwing,
  // and leaves no model to load.
  const damaged = await buildWith('0'.repeat(64));
  await damaged.downloadFaceModel();
  expect(await damaged.loadFaceModel()).toBe(false);

  // Has to come after the damaged build: a model downloaded here stays in the shared folder, and a
  // later build would find it there and skip its own download.
  const own = await buildWith(sha256);
  expect(await own.loadFaceModel()).toBe(false);
  await own.downloadFaceModel();
  expect(await own.loadFaceModel()).toBe(true);
  expect(asked).toHaveBeenLastCalledWith('sface', { model, colours: 'plain' });
});
