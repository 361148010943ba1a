import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { avatarKey } from '../../../shared/live/avatar-key.ts';
import type { LiveStatus, LiveStatusSnapshot } from '../../../shared/live/live-status.ts';
import { TELLS_STATUS } from '../../../shared/live/telling-sites.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import { pushEvent } from '../../core/push-event.ts';

const PUSH_DELAY_MS = 500;

/** What is known of the user's streamers, by their ids. */
const status = new Map<string, LiveStatus>();
/** Those who have been looked up in this run. */
const confirmed = new Set<string>();
const lastCategory = new Map<string, string>();
/** However long ago: Kick doesn't tell. */
const lastLive = new Map<string, number>();
/** By `avatarKey`. */
const lastAvatar = new Map<string, string>();
const check = { ready: false, offline: false };
let isPushing = false;

type Remembered = Pick<LiveStatusSnapshot, 'status'> & Pick<LiveStatusSnapshot['check'], 'lastCategory' | 'lastAvatar'>;

export const canBeChecked = ({ platform }: Streamer) => TELLS_STATUS[platform];

export function currentLiveStatus(): LiveStatusSnapshot {
  const streamers = accountsNow().streamers.filter(canBeChecked);
  const ids = streamers.map(({ id }) => id);
  return {
    status: Object.fromEntries(pick(status, ids)),
    check: {
      ...check,
      unchecked: ids.filter((id) => !status.has(id)),
      stale: ids.filter((id) => status.has(id) && !confirmed.has(id)),
      lastCategory: Object.fromEntries(pick(lastCategory, ids)),
      lastAvatar: Object.fromEntries(pick(lastAvatar, streamers.map(avatarKey))),
    },
  };
}

const pick = <Value>(known: ReadonlyMap<string, Value>, keys: readonly string[]) =>
  keys.flatMap((key) => {
    const value = known.get(key);
    return value === undefined ? [] : [[key, value] as const];
  });

/** Takes what a site has answered, and answers it with what was known before. */
export function learnStatus(streamer: Streamer, found: LiveStatus, now = Date.now()): LiveStatus {
  const before = status.get(streamer.id);
  const lastLiveAt = found.live ? now : Math.max(found.lastLiveAt ?? 0, lastLive.get(streamer.id) ?? 0) || null;
  if (lastLiveAt !== null) lastLive.set(streamer.id, lastLiveAt);
  const learned = { ...found, avatarUrl: found.avatarUrl ?? before?.avatarUrl ?? null, lastLiveAt };
  status.set(streamer.id, learned);
  confirmed.add(streamer.id);
  if (learned.category) lastCategory.set(streamer.id, learned.category);
  if (learned.avatarUrl) lastAvatar.set(avatarKey(streamer), learned.avatarUrl);
  showStatus();
  return learned;
}

export const isOffline = () => check.offline;

export function noteCheck(changes: Partial<typeof check>) {
  Object.assign(check, changes);
  showStatus();
}

/** Statuses come in one by one: the page is told of all at once, with the state of that moment. */
export function showStatus() {
  if (isPushing) return;
  isPushing = true;
  setTimeout(() => {
    isPushing = false;
    pushEvent('liveStatusChanged', currentLiveStatus());
  }, PUSH_DELAY_MS);
}

export const lastLiveTimes = () => Object.fromEntries(lastLive);

export function recallLastLive(times: Readonly<Record<string, number>>) {
  for (const [id, time] of Object.entries(times)) lastLive.set(id, time);
}

/** What an earlier run knew, until somebody is looked up. */
export function recall(remembered: Remembered) {
  for (const [id, known] of Object.entries(remembered.status)) status.set(id, known);
  for (const [id, category] of Object.entries(remembered.lastCategory)) lastCategory.set(id, category);
  for (const [key, address] of Object.entries(remembered.lastAvatar)) lastAvatar.set(key, address);
}
