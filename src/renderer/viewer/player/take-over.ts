import type { Picture } from './picture.ts';
import { createPlayer, type Player } from './player.ts';

/** How far before the playing place the next player begins: it has until then to load. */
const AHEAD_MS = 1500;
/** Further ahead than this it had to begin elsewhere: the playlist no longer has the playing place. */
const ELSEWHERE_MS = 10_000;
/** The next player needs so long to start. */
const START_MS = 12;
const LOOK_MS = 30;

type Source = Omit<Parameters<typeof createPlayer>[0], 'from'>;

export const sleep = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

const hasPicture = ({ video, time }: Player) => !video.seeking && time() !== null;

async function untilPicture(player: Player, signal: AbortSignal) {
  do {
    await sleep(LOOK_MS);
    signal.throwIfAborted();
  } while (!hasPicture(player));
}

/** The stream may have been left while the last step took: on a picture that is gone, it would play on unseen. */
function show(picture: Picture, next: Player, signal: AbortSignal): Player {
  signal.throwIfAborted();
  picture.show(next);
  return next;
}

/** Loads an address and shows it as soon as it has a picture; what showed before stays until then. */
export async function load(picture: Picture, source: Source, signal: AbortSignal): Promise<Player> {
  const next = await createPlayer(source);
  try {
    picture.prepare(next);
    await untilPicture(next, signal);
    return show(picture, next, signal);
  } catch (error) {
    next.destroy();
    throw error;
  }
}

/**
 * Goes over to another address of the same broadcast, on the very picture: nobody sees when. Far behind live, where the
 * playlist no longer has that picture, it goes on as near as it can.
 */
export async function takeOver(picture: Picture, source: Source, signal: AbortSignal): Promise<Player> {
  const place = picture.player()?.time();
  if (!place) return load(picture, source, signal);
  const next = await createPlayer({ ...source, from: place + AHEAD_MS });
  try {
    picture.prepare(next);
    await untilPicture(next, signal);
    let lead = AHEAD_MS / 2;
    for (;;) {
      signal.throwIfAborted();
      const playing = picture.player();
      const ahead = (next.time() ?? 0) - (playing?.time() ?? 0);
      if (!playing || playing.video.paused || ahead > ELSEWHERE_MS) break;
      if (ahead < START_MS) {
        if (!next.jump(lead - ahead)) break;
        // Where a jump takes so long that it lands late again, the next one needs more time.
        lead *= 2;
        await untilPicture(next, signal);
        continue;
      }
      await sleep(Math.min(ahead / playing.video.playbackRate - START_MS, 500));
      if (ahead <= 500) break;
    }
    return show(picture, next, signal);
  } catch (error) {
    next.destroy();
    throw error;
  }
}
