import { expect, test, vi } from 'vitest';
import { sampleClip } from '../../../../shared/project/samples.ts';
import { copyStep } from './copy-step.ts';
import { elementRate } from './element-rate.ts';
import type { Film } from './film.ts';
import { follower } from './follower.ts';
import { type HandBack, handBack, handLead, startHandBack } from './hand-back.ts';
import { type Lead, nextTime } from './lead.ts';

const running: Film = { currentTime: 0, paused: false, seeking: false, ended: false, readyState: 4, error: null };
/** From 10 s to 14 s, at double speed from 2 s of its source on. */
const clip = sampleClip({ start: 10, duration: 4, in: 2, speed: 2 });
const join = {
  kind: 'join',
  a: clip,
  b: clip,
  cut: 14,
  from: 14,
  to: 14,
  transition: { look: 'slide', duration: 1 },
} as const;

interface Case {
  film?: Partial<Film> | null;
  time?: number;
  step?: number;
  place?: { window?: typeof join; held?: typeof join };
  passage?: { isFirst?: boolean; fromCopy?: boolean; intoGap?: boolean };
}

test.each<[string, Case, Partial<Lead>]>([
  ['the video leads in its piece', { film: { currentTime: 4.1 } }, { time: 11.05, isFollowing: true }],
  ['also while it waits for data', { film: { currentTime: 4, readyState: 1 } }, { time: 11 }],
  ['a piece ends exactly at its end', { film: { currentTime: 9.95 }, time: 13.95 }, { time: 14 }],
  [
    'before a gap it is over sooner, so that no frame past its end is seen',
    { film: { currentTime: 9.5 }, time: 13.7, passage: { intoGap: true } },
    { time: 14 },
  ],
  [
    '… but not at once when the window was out of sight',
    { film: { currentTime: 4 }, step: 8, passage: { intoGap: true } },
    { time: 11 },
  ],
  ['the clock leads over pictures and gaps', { film: null }, { time: 11.1 }],
  ['… while the video is paused', { film: { paused: true } }, { time: 11.1 }],
  ['… when it cannot be played at all', { film: { error: {} as MediaError } }, { time: 11.1 }],
  ['… while a copy stands in', { place: { held: join } }, { time: 11.1 }],
  ['the outgoing video leads its transition', { place: { window: join }, film: { currentTime: 4.4 } }, { time: 11.2 }],
  ['… until it has ended', { place: { window: join }, film: { ended: true } }, { time: 11.1 }],
  [
    'a video elsewhere is sought on arrival',
    { film: { currentTime: 5 }, passage: { isFirst: true } },
    { time: 11, isLost: true },
  ],
  ['… but not later, when the playhead goes to it', { film: { currentTime: 5 } }, { time: 11.5 }],
  [
    '… nor when it was sent ahead',
    { film: { currentTime: 5 }, passage: { isFirst: true, fromCopy: true } },
    { time: 11.5 },
  ],
  ['a video before its piece is lost', { film: { currentTime: 1 } }, { time: 11, isLost: true }],
])('%s', (_, { film = {}, time = 11, step = 0.1, place, passage }, expected) => {
  const staging = { clip, window: place?.window, held: place?.held };
  const lead = nextTime(staging, time, step, film ? { ...running, ...film } : undefined, {
    isFirst: false,
    fromCopy: false,
    intoGap: false,
    ...passage,
  });
  expect(lead).toMatchObject({ ...expected, time: expect.closeTo(expected.time ?? 0, 9) });
  expect(lead.isLost).toBe(expected.isLost);
});

test('after a join the video is sent ahead, waits for the playhead, falls into step and takes over', () => {
  let record: HandBack = startHandBack('a-b', 0.2);
  const look = (time: number, currentTime: number, more: Partial<Film> = {}) => {
    const film = { ...running, currentTime, ...more };
    const moment = { clip, time, step: 0.02, rate: 1, playing: true, film, took: 0.2 };
    const looked = handBack(record, moment);
    record = looked.record;
    return looked.isDone || looked.order;
  };
  expect(look(10, 0)).toEqual({ seek: expect.closeTo(2 + 2 * 0.4, 9) });
  expect(look(10.02, 2.8, { seeking: true })).toBeUndefined();
  expect(look(10.2, 2.8)).toBe('wait');
  expect(look(10.39, 2.8, { paused: true })).toEqual({ rate: expect.closeTo(1.9, 9) });
  expect(look(10.41, 2.82)).toEqual({ rate: 2 });
  expect(look(10.43, 2.86)).toBe(true);
  // One that comes late again is sent further.
  expect(look(11, 2.86)).toEqual({ seek: expect.closeTo(2 + 2 * 1.8, 9) });
});

test('a still frame is taken over as soon as it is the right one', () => {
  const look = (currentTime: number) => {
    const film = { ...running, paused: true, currentTime };
    const moment = { clip, time: 11, step: 0, rate: 1, playing: false, film, took: 0 };
    return handBack(startHandBack('a-b', 0), moment);
  };
  expect(look(0)).toMatchObject({ order: { seek: 4 }, isDone: false });
  expect(look(4.01).isDone).toBe(true);
});

interface CopyCase {
  time: number;
  film?: number;
  length?: number;
  playing?: boolean;
}

test.each<[string, CopyCase, ReturnType<typeof copyStep>]>([
  ['waits on the frame that it begins with', { time: 7 }, { isRunning: false, rate: 2, seek: 0.8 }],
  ['runs ahead of its cut', { time: 9.5, film: 1 }, { isRunning: true, rate: 2 }],
  ['falls into step', { time: 10, film: 1.95 }, { isRunning: true, rate: 2.2 }],
  ['is sought when it is far off', { time: 11, film: 1 }, { isRunning: true, rate: 2.3, seek: 4 }],
  ['stays on its last frame', { time: 13, film: 7, length: 7 }, { isRunning: false, rate: 2, seek: 6.97 }],
  ['shows the very frame while nothing plays', { time: 11, playing: false }, { isRunning: false, rate: 2, seek: 4 }],
])('the copy of an incoming piece %s', (_, { film = 0, ...moment }, expected) => {
  const step = copyStep(
    { clip, from: 10, length: 600, playing: true, rate: 1, ...moment },
    { ...running, currentTime: film },
  );
  expect(step).toEqual({
    ...expected,
    rate: expect.closeTo(expected.rate, 9),
    ...(expected.seek !== undefined && { seek: expect.closeTo(expected.seek, 9) }),
  });
});

test('rates and leads stay within what media elements can do', () => {
  expect([0.01, 2, 40].map(elementRate)).toEqual([1 / 16, 2, 16]);
  expect([0, 0.4, 2].map(handLead)).toEqual([0.3, expect.closeTo(0.7, 9), 1]);
});

test('a sound that comes to the end of its file a moment before the playhead does not begin anew', () => {
  const play = vi.fn(async () => {});
  const end = { currentTime: 5, duration: 5, paused: true, ended: true, playbackRate: 1, play };
  const { follow } = follower(Object.assign(new EventTarget(), end) as unknown as HTMLMediaElement);
  follow(4.9, true, 1);
  expect(play).not.toHaveBeenCalled();
  follow(2, true, 1);
  expect(play).toHaveBeenCalledOnce();
});
