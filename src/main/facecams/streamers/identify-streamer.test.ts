/*
 * Runs identifyStreamer against a real streamers.json in a temporary folder, while a mock stands
 * in for the facecam process and gives the answers queued in it. The environment variable and the
 * file are in place before the dynamic imports, so the modules load with both already there. The
 * file name contains no streamer, so each call has to go by faces.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';

const asked = vi.fn();
vi.mock('../analysis-process.ts', () => ({
  facecamProcessReady: async () => true,
  teachFaces: async () => true,
  askFacecamProcess: asked,
}));

test('a face that is like enough to a streamer’s says whose video it is', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-identify-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  vi.stubEnv('STROVIA_USER_DATA', folder);
  mkdirSync(join(folder, 'facecam'));
  const memory = (faces: number[][]) => ({ chosen: [], positions: [], faces, updatedAt: 0 });
  // Mila has no faces, so the request expected below lists Luna alone.
  const streamers = { luna: memory([[1, 0]]), mila: memory([]) };
  writeFileSync(join(folder, 'facecam', 'streamers.json'), JSON.stringify({ version: 1, streamers }));
  await (await import('../../accounts/accounts-store.ts')).loadAccounts(folder);
  const { identifyStreamer } = await import('./identify-streamer.ts');

  // 0.363 still counts as a match and 0.3629 no longer does, which pins both FACE_MATCH and its
  // inclusive comparison.
  asked.mockResolvedValueOnce({ ok: true, streamerId: 'luna', similarity: 0.363 });
  expect(await identifyStreamer('/clip.mp4', 'clip.mp4', 40)).toBe('luna');
  const known = [{ id: 'luna', refs: [[1, 0]] }];
  expect(asked).toHaveBeenCalledWith('identify', { video: '/clip.mp4', times: [10, 20, 30], streamers: known });
  asked.mockResolvedValueOnce({ ok: true, streamerId: 'luna', similarity: 0.3629 });
  expect(await identifyStreamer('/clip.mp4', 'clip.mp4', 40)).toBeNull();
  asked.mockResolvedValueOnce({ ok: false, error: 'facecam process exited' });
  expect(await identifyStreamer('/clip.mp4', 'clip.mp4', 40)).toBeNull();
});
