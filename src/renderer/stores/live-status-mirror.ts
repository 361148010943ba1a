import type { LiveCheck, LiveStatusSnapshot } from '../../shared/live/live-status.ts';
import { mirror } from './mirror.ts';
import { preloadAvatars } from './preload-avatars.ts';
import { useStore } from './store.ts';

/** How long a streamer who has just gone live glows, in milliseconds; the rows' animation takes as long. */
const GLOW_MS = 1800;

/** Before anything is known. */
export const NOT_READY: LiveCheck = {
  ready: false,
  offline: false,
  unchecked: [],
  stale: [],
  lastCategory: {},
  lastAvatar: {},
};

const glowEnds = new Map<string, number>();

const store = mirror<LiveStatusSnapshot>(
  (hear) => strovia.onLiveStatus(hear),
  () => strovia.liveStatus(),
  (next, previous) => {
    preloadAvatars(next);
    for (const id of newlyLive(previous, next)) glowEnds.set(id, Date.now() + GLOW_MS);
  },
);

/** That of this moment, for code that acts on a press. */
export const liveStatusNow = () => store.current()?.status ?? null;

/** The live status of the user's streamers, by their ids. */
export const useLiveStatus = () => useStore(store)?.status ?? null;
export const useLiveCheck = (): LiveCheck => useStore(store)?.check ?? NOT_READY;

/** Asked by a row as it is drawn for another reason: it does not draw the row again. */
export const isGlowing = (streamerId: string) => Date.now() < (glowEnds.get(streamerId) ?? 0);

/** Nobody has just gone live while the first statuses come in, or where the last one was only remembered. */
export function newlyLive(previous: LiveStatusSnapshot | null, next: LiveStatusSnapshot): string[] {
  if (!previous?.check.ready) return [];
  return Object.keys(next.status).filter(
    (id) => next.status[id]?.live && !previous.status[id]?.live && !previous.check.stale.includes(id),
  );
}
