/*
 * Checks which reason whatBlocks gives, and which wins when several hold. Each row names the case,
 * the streams, what differs from a plain press and the expected block.
 */
import { expect, test } from 'vitest';
import type { BufferStatus } from '../../../../shared/live/buffer-status.ts';
import { type Block, type Clippable, whatBlocks } from './what-blocks.ts';

const recorded = (start: number, end: number, more: Partial<BufferStatus> = {}): BufferStatus => ({
  ranges: [{ start, end }],
  lowered: null,
  struggling: false,
  failure: null,
  ...more,
});
/**
 * A clip of 30 seconds that ends at 100,000 ms needs one range from 70,000 or earlier to at least
 * 96,000, as the last 4,000 may be missing. This one begins at 60,000 and suffices.
 */
const whole: Clippable = { time: 100_000, status: recorded(60_000, 106_000) };
/**
 * Begins 10,000 ms too late for those 30 seconds.
 */
const short: Clippable = { time: 100_000, status: recorded(80_000, 106_000) };
const press = { rollingBuffer: true, isSaving: false, seconds: 30 };

// In the row with the hole, the first range ends at 75,000 and the second starts at 90,000, so
// neither covers the clip alone. An end at 97,000 passes, being above 96,000.
test.each<[string, Clippable[], Partial<typeof press>, Block | null]>([
  ['nothing', [whole, whole], {}, null],
  ['the switched-off buffer before all else', [short], { rollingBuffer: false, isSaving: true }, 'bufferOff'],
  ['a clip that is being saved', [whole], { isSaving: true }, 'savingClip'],
  ['a stream without a picture', [whole, { time: null, status: undefined }], {}, 'waitingStream'],
  ['one that is not recorded for long enough', [whole, short], {}, 'recordingFull'],
  [
    'a line that is too slow',
    [short, { ...whole, status: recorded(60_000, 106_000, { struggling: true }) }],
    {},
    'tooSlowToRecord',
  ],
  [
    'no slow line that has recorded enough',
    [{ ...whole, status: recorded(60_000, 106_000, { struggling: true }) }],
    {},
    null,
  ],
  [
    'a full disk',
    [{ ...short, status: recorded(80_000, 90_000, { failure: 'disk-full' }) }],
    {},
    { failure: 'disk-full' },
  ],
  [
    'a hole in the last seconds',
    [
      {
        time: 100_000,
        status: {
          ...recorded(0, 90_000),
          ranges: [
            { start: 0, end: 75_000 },
            { start: 90_000, end: 106_000 },
          ],
        },
      },
    ],
    {},
    'recordingFull',
  ],
  ['nothing while the newest segment is on its way', [{ time: 100_000, status: recorded(0, 97_000) }], {}, null],
])('%s blocks', (_, streams, change, expected) => {
  expect(whatBlocks({ ...press, ...change, streams })).toEqual(expected);
});
