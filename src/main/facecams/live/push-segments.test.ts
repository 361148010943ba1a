/*
 * Checks that one failed lookup of positions costs one segment and not the queue after it.
 */
import { expect, test, vi } from 'vitest';
import type { SegmentFile } from '../../hls/segment-runs.ts';
import { pushLiveSegments } from './push-segments.ts';

const asked = vi.fn(async (_type: string, { files }: { files: string[] }) => ({ ok: true, files }));
// Vitest lifts vi.mock above the constants, so the factory wraps asked in a function that reads it
// when called.
vi.mock('../analysis-process.ts', () => ({
  facecamProcessReady: async () => true,
  askFacecamProcess: (...args: Parameters<typeof asked>) => asked(...args),
}));
const livePositions = vi.fn(async () => [{ box: [0, 0, 0.2, 0.2], kind: 'boxed' }]);
vi.mock('./live-cams.ts', () => ({ livePositions: () => livePositions() }));

test('cams are followed on when what is known of their streamer could not be read for a moment', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Fails the lookup for 1.ts alone; push is caught inside the loop, so 2.ts and 3.ts still reach
  // the process.
  livePositions.mockRejectedValueOnce(new Error('EBUSY'));
  const session = { id: 'a', streamer: { platform: 'twitch', channel: 'ada' }, recent: [], found: [] } as const;
  const segment = (file: string): SegmentFile => ({
    ...{ file, initFile: null, start: 0, duration: 2, variant: '1080p60', afterBreak: false },
  });
  for (const file of ['1.ts', '2.ts', '3.ts']) await pushLiveSegments(session, [segment(file)]);
  expect(asked.mock.calls.map(([, { files }]) => files)).toEqual([['2.ts'], ['3.ts']]);
});
