import { expect, test, vi } from 'vitest';
import type { Player } from '../../player/player.ts';
import { follow } from './stream-sync.ts';

vi.stubGlobal('HTMLMediaElement', { HAVE_FUTURE_DATA: 3 });

/** Plays at the moment of all, but for what holds it up. */
function followingStream() {
  const stream = { late: 0 };
  const player: Partial<Player> = {
    video: { paused: false, seeking: false, readyState: 4, playbackRate: 1 } as HTMLVideoElement,
    time: () => 1_000_000 + performance.now() - stream.late,
    jump: (ms) => {
      stream.late -= ms;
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

  stream.late = 800;
  vi.advanceTimersByTime(500);
  expect(stream.late).toBe(800);
  vi.advanceTimersByTime(3000);
  expect(Math.abs(stream.late)).toBeLessThan(100);
});
