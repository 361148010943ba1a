/*
 * Checks what rememberFacecams leaves in streamers.json, using real files in a new folder for each
 * test and a mocked facecam process. Faces are learned in the background after the call has
 * returned, so the tests poll the file for them, whereas the chosen cams can be read at once.
 */
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { RememberFacecams } from '../../../shared/facecams/remember.ts';

const asked = vi.fn();
vi.mock('../analysis-process.ts', () => ({
  facecamProcessReady: async () => true,
  // Runs the teaching callback directly, so its result alone decides whether teaching worked.
  teachFaces: (teach: () => Promise<boolean>) => teach(),
  askFacecamProcess: asked,
}));

let folder = '';
let file = '';
const start = async () => {
  // A fresh module graph keeps what one test held in memory out of the next, which has another
  // folder.
  vi.resetModules();
  return (await import('./remember-facecams.ts')).rememberFacecams;
};
const stored = () => JSON.parse(readFileSync(file, 'utf8')).streamers;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-facecams-'));
  file = join(folder, 'facecam', 'streamers.json');
  vi.stubEnv('STROVIA_USER_DATA', folder);
  // Only 'embed' answers with a face, the one-number vector [1], so each lesson adds one
  // recognisable entry.
  asked.mockReset().mockImplementation(async (type) => ({ ok: true, ...(type === 'embed' && { embeddings: [[1]] }) }));
});
afterEach(() => {
  vi.unstubAllEnvs();
  rmSync(folder, { recursive: true });
});

const choice = (streamerId: string, mediaPath: string, kind: 'boxed' | 'greenscreen' = 'boxed'): RememberFacecams => ({
  ...{ streamerId, mediaPath, times: [1] },
  cams: [{ box: [0, 0, 0.2, 0.2], kind }],
  found: [],
});

test('each file counts once, however many choices overlap, and teaches the face once', async () => {
  const remember = await start();
  // Luna's a.mp4 comes twice and b.mp4 once: two sources and two faces, not three. The calls run
  // together, so this also covers overlapping changes.
  const choices = [choice('luna', 'a.mp4'), choice('luna', 'b.mp4'), choice('mila', 'c.mp4'), choice('luna', 'a.mp4')];
  await Promise.all(choices.map(remember));
  await expect.poll(() => [stored().luna.faces, stored().mila.faces]).toEqual([[[1], [1]], [[1]]]);
  expect(stored().luna.positions).toMatchObject([{ clips: 2, sources: 2 }]);
  expect(stored().mila.chosen).toEqual(choice('mila', 'c.mp4').cams);
});

test('of a face the newest forty views stay, and a person without a frame teaches none', async () => {
  // The views [10] to [49] fill the memory to its limit, so the one new view [1] must push out
  // [10].
  const faces = Array.from({ length: 40 }, (_, place) => [place + 10]);
  mkdirSync(join(folder, 'facecam'));
  const luna = { chosen: [], positions: [], faces, updatedAt: 0, band: 30 };
  writeFileSync(file, JSON.stringify({ version: 1, streamers: { luna } }));
  const remember = await start();
  // A greenscreen cam has no box to look for a face in, so nothing is asked even though the file
  // is new.
  await remember(choice('luna', 'a.mp4', 'greenscreen'));
  expect(asked).not.toHaveBeenCalled();
  await remember(choice('luna', 'b.mp4'));
  await expect.poll(() => stored().luna.faces).toEqual([...faces.slice(1), [1]]);
  // The band is no part of a choice and has to survive both rewrites.
  expect(stored().luna.band).toBe(30);
});

test('faces are kept in few digits, also those of earlier releases, so that a choice is quickly written', async () => {
  mkdirSync(join(folder, 'facecam'));
  const luna = { chosen: [], positions: [], faces: [[-0.123456789012345, 0]], updatedAt: 0 };
  writeFileSync(file, JSON.stringify({ version: 1, streamers: { luna } }));
  // A Float32Array would turn into an object with index keys in JSON; the expected text shows a
  // plain array, rounded to four decimals.
  asked.mockResolvedValue({ ok: true, embeddings: [new Float32Array([0.98765432, 0.5])] });
  await (await start())(choice('luna', 'a.mp4'));
  await expect.poll(() => readFileSync(file, 'utf8')).toContain('"faces":[[-0.1235,0],[0.9877,0.5]]');
});

test('a choice is kept though the file could not be read at first', async () => {
  // A folder in the file's place makes reading fail without the file being missing. The mocked
  // wait then clears it away, so the next attempt succeeds.
  mkdirSync(file, { recursive: true });
  const letGo = vi.fn(async () => {
    rmSync(file, { recursive: true });
    writeFileSync(file, JSON.stringify({ version: 1, streamers: {} }));
  });
  vi.doMock('node:timers/promises', () => ({ setTimeout: letGo }));
  onTestFinished(() => void vi.doUnmock('node:timers/promises'));
  await (await start())(choice('mila', 'a.mp4'));
  expect(letGo).toHaveBeenCalledOnce();
  expect(Object.keys(stored())).toEqual(['mila']);
});

test('a damaged file is kept aside, with all cams that it may still hold', async () => {
  mkdirSync(join(folder, 'facecam'));
  // JSON that breaks off midway can't be parsed, unlike a file that is merely out of reach for a
  // moment.
  writeFileSync(file, '{"version":1,"streamers":{"luna":');
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await (await start())(choice('mila', 'a.mp4'));
  expect(Object.keys(stored())).toEqual(['mila']);
  expect(existsSync(`${file}.damaged`)).toBe(true);
});
