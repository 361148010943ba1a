import type { VodPlayer } from './vod-player.ts';

/** The player of a VOD that was left for a while, so that it shows its picture at once when the user is back. */

const KEPT_FOR_MS = 600_000;

let kept: { player: VodPlayer; expiry: ReturnType<typeof setTimeout> } | undefined;

function release(): VodPlayer | undefined {
  const player = kept?.player;
  clearTimeout(kept?.expiry);
  kept = undefined;
  return player;
}

export function dropKept() {
  release()?.destroy();
}

export function keepPlayer(player: VodPlayer) {
  dropKept();
  player.rest();
  kept = { player, expiry: setTimeout(dropKept, KEPT_FOR_MS) };
}

/** What the kept player plays, if it is this VOD: nobody has to be asked before it shows. */
export const keptInfo = (vodId: string) => (kept?.player.vodId === vodId ? kept.player.info : undefined);

/** The kept player, if it is that of the VOD that the user comes back to; any other ends. */
export function takeKept(vodId: string | null): VodPlayer | undefined {
  if (kept?.player.vodId !== vodId) dropKept();
  const player = release();
  player?.goOn();
  return player;
}
