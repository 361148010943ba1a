/*
 * Runs `follow` under fake timers on fake players, whose time is the running clock less a lateness
 * that the tests set and jumps change.
 */
import { expect, test, vi } from 'vitest';
import type { Player } from '../../player/player.ts';
import { follow } from './stream-sync.ts';

vi.stubGlobal('HTMLMediaElement', { HAVE_FUTURE_DATA: 3 });

/** Plays at the moment of all, but for what holds it up. It stands still while it jumps. */
function followingStream(jumpTakes = 0) {
  const stream = { late: 0, jumps: 0 };
  const video = { paused: false, seeking: false, readyState: 4, playbackRate: 1 };
  const player: Partial<Player> = {
    video: video as HTMLVideoElement,
    time: () => 1_000_000 + performance.now() - stream.late,
    jump: (ms) => {
      // A jump wins `ms` but loses the time it stands still: 800 late, a jump of 800 that takes
      // 600 leaves 600.
      stream.late += jumpTakes - ms;
      stream.jumps += 1;
      video.seeking = jumpTakes > 0;
      setTimeout(() => Object.assign(video, { seeking: false }), jumpTakes);
      return true;
    },
  };
  follow({ player: () => player as Player, safePace: () => 1_000_000, soundShift: () => 0 });
  return stream;
}

test('a stream that was held up for less than a second jumps back to the others, but not all the time', () => {
  vi.useFakeTimers();
  const [, stream] = [followingStream(), followingStream()];
  vi.advanceTimersByTime(10_000);
  stream.late = 800;
  vi.advanceTimersByTime(500);
  expect(Math.abs(stream.late)).toBeLessThan(100);

  // So soon after a jump, less than a second is borne: `arrive` wants more than 3 s since the last
  // landing.
  stream.late = 800;
  vi.advanceTimersByTime(500);
  expect(stream.late).toBe(800);
  vi.advanceTimersByTime(3000);
  expect(Math.abs(stream.late)).toBeLessThan(100);
});

// With 1500 ms, `arrive` first reckons with 50 and jumps 5050, which leaves 1450; then it reckons
// with 1500, jumps 2950 and lands at 0.
test.each([600, 1500, 4000])('streams meet also on a computer where a jump takes %i ms', (jumpTakes) => {
  vi.useFakeTimers();
  const [, stream] = [followingStream(), followingStream(jumpTakes)];
  stream.late = 5000;
  vi.advanceTimersByTime(20_000);
  expect(Math.abs(stream.late)).toBeLessThan(100);
  expect(stream.jumps).toBeLessThanOrEqual(3);
});
