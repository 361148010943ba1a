import { expect, test, vi } from 'vitest';
import type { Picture } from './picture.ts';
import type { Player } from './player.ts';
import { load, takeOver } from './take-over.ts';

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
  await expect(change(picture, { address: '', onFatal: () => {} }, left.signal)).rejects.toThrow('aborted');
  expect(picture.show).not.toHaveBeenCalled();
  expect(next.destroy).toHaveBeenCalled();
});
