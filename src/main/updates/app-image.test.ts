import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { mkdtempSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { startStandInDownloads, treatments } from '../tools/stand-in-downloads.ts';

const { publicKey, privateKey } = generateKeyPairSync('ed25519');
const keyText = publicKey.export({ type: 'spki', format: 'der' }).toString('base64');
const program = Buffer.from('the new version');

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'updates-'));
  vi.stubEnv('STROVIA_USER_DATA', join(folder, 'data'));
  vi.stubEnv('STROVIA_DOWNLOAD_RETRY_MS', '1');
  // Makes the import in `offered` load the modules again, under the environment stubbed just
  // above.
  vi.resetModules();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  writeFileSync(join(folder, 'Strovia.AppImage'), 'the old version');
});
afterEach(() => vi.unstubAllEnvs());

/**
 * The feed's sha512 is taken from `program`, but the signature covers the digest of `signed`.
 * Passing another buffer gives an offer whose hash fits the file and whose signature doesn't.
 */
async function offered(signed = program) {
  const digest = createHash('sha512').update(signed).digest();
  const feed = [
    'version: "1.3.0"',
    "requiredVersion: '1.2.0'",
    'files:',
    '  - url: Strovia-1.3.0.AppImage',
    `    sha512: ${createHash('sha512').update(program).digest('base64')}`,
    `    signature: ${sign(null, digest, privateKey).toString('base64')}`,
    `    size: ${program.length}`,
    'releaseDate: 2026-01-01T00:00:00.000Z',
  ];
  const files = { '/latest-linux.yml': Buffer.from(feed.join('\n')), '/Strovia-1.3.0.AppImage': program };
  const server = await startStandInDownloads(files);
  onTestFinished(server.stop);
  const { appImage } = await import('./app-image.ts');
  const updates = appImage(join(folder, 'Strovia.AppImage'), server.address, keyText);
  const release = await updates.look();
  expect(release).toMatchObject({ version: '1.3.0', requiredVersion: '1.2.0' });
  return { server, updates, fetch: () => updates.fetch(release, () => {}) };
}
const installed = () => readFileSync(join(folder, 'Strovia.AppImage'), 'utf8');

test('what the maker signed takes the place of the old version, over a dropped connection', async () => {
  const { server, updates, fetch } = await offered();
  server.mishaps.push(treatments.drop);
  await fetch();
  // A finished fetch leaves the application's path alone; only `install` writes there.
  expect(installed()).toBe('the old version');
  updates.install();
  expect(installed()).toBe('the new version');
  expect(statSync(join(folder, 'Strovia.AppImage')).mode & 0o777).toBe(0o755);
  // Neither the `.new` file nor anything else of the exchange stays beside the application.
  expect(readdirSync(folder).sort()).toEqual(['Strovia.AppImage', 'data']);
});

test('nothing else does', async () => {
  const foreign = await offered(Buffer.from('something else'));
  await expect(foreign.fetch()).rejects.toThrow('Nobody vouches');
  // The signature is checked before the download starts, so the AppImage was never asked for.
  expect(foreign.server.requests).toEqual(['/latest-linux.yml']);

  const { server, updates, fetch } = await offered();
  server.mishaps.push(treatments.wrongByte);
  await expect(fetch()).rejects.toThrow();
  // The failed download never set `fetched`, so there is nothing to install.
  expect(() => updates.install()).toThrow();

  await fetch();
  writeFileSync(join(folder, 'data', 'updates', '1.3.0.AppImage'), 'changed');
  expect(() => updates.install()).toThrow('changed on disk');
  expect(installed()).toBe('the old version');
});
