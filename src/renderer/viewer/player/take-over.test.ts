/*
 * Checks that changing the stream neither shows a player on a picture that was left nor waits for
 * ever for the right moment. `createPlayer` is mocked to hand out whatever `made.next` holds, so
 * each test sets that before it calls `load` or `takeOver`. Pictures and players are partial
 * objects with just the members these paths touch.
 */
import { expect, test, vi } from 'vitest';
import type { Picture } from './picture.ts';
import type { Player } from './player.ts';
import { load, takeOver } from './take-over.ts';

/**
 * `vi.mock` is moved above the imports, so the object that its factory reads is hoisted as well.
 */
const made = vi.hoisted(() => ({ next: null as Player | null }));
vi.mock('./player.ts', () => ({ createPlayer: async () => made.next }));

const playerAt = (time: number) => {
  const video = { seeking: false, paused: false, playbackRate: 1 } as HTMLVideoElement;
  return { video, time: () => time, destroy: vi.fn() } as Partial<Player> as Player;
};

test.each<[string, typeof load, Player | null, (leave: () => void) => unknown]>([
  ['load', load, null, (leave) => leave()],
  ['takeOver', takeOver, playerAt(10_000), setTimeout],
])('%s shows nothing on a picture that was left at its last step', async (_, change, playing, prepare) => {
  const next = playerAt(10_050);
  made.next = next;
  const left = new AbortController();
  const picture = {
    player: () => playing,
    prepare: () => void prepare(() => left.abort()),
    show: vi.fn(),
  } as Partial<Picture> as Picture;
  // The abort comes before the first look, 30 ms after `prepare`, so the wait for a picture throws
  // and the catch ends the next player.
  await expect(change(picture, { address: '', onFatal: () => {} }, left.signal)).rejects.toThrow('aborted');
  expect(picture.show).not.toHaveBeenCalled();
  expect(next.destroy).toHaveBeenCalled();
});

interface Course {
  /** Where the next player stands once it has loaded, before or behind the shown picture. */
  readonly ahead: number;
  readonly jumpTakes: number;
  /** Whether the playlist still reaches there. */
  readonly canJump: boolean;
}
// The first case ends at a refused jump, the second because 25 s is beyond the 10 s limit. In the
// third, the player is 530 ms behind at the first look and jumps to 750 ms ahead, but the seek
// takes 1300 ms, so it is late again; the doubled lead of 1500 ms then suffices.
test.each<[string, Course]>([
  ['whose place has left the playlist', { ahead: -1000, jumpTakes: 0, canJump: false }],
  ['whose playlist begins only later', { ahead: 25_000, jumpTakes: 0, canJump: true }],
  ['on a slow computer', { ahead: -500, jumpTakes: 1300, canJump: true }],
])('a stream %s changes its quality', async (_, { ahead, jumpTakes, canJump }) => {
  vi.useFakeTimers();
  // Starts far above 0, since `takeOver` takes a time of 0 for no place and would only `load`.
  const now = () => 1_000_000 + performance.now();
  let place = now() + ahead;
  const next = playerAt(0);
  const jump = vi.fn((ms: number) => {
    // Without a pause between them, nothing else would ever run.
    if (jump.mock.calls.length > 100) throw new Error('it jumps for ever');
    if (!canJump) return false;
    place += ms;
    // The copy in `made.next` shares this video object, so `takeOver` sees the seek begin and end.
    Object.assign(next.video, { seeking: true });
    setTimeout(() => Object.assign(next.video, { seeking: false }), jumpTakes);
    return true;
  });
  made.next = { ...next, time: () => place, jump };
  const shown = { ...playerAt(0), time: now };
  const picture = { player: () => shown, prepare: () => {}, show: vi.fn() } as Partial<Picture> as Picture;
  const change = takeOver(picture, { address: '', onFatal: () => {} }, new AbortController().signal);
  // Time moves only by hand here, so awaiting `change` first would hang.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(picture.show).toHaveBeenCalled();
  await change;
});
