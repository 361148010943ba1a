import { networkInterfaces } from 'node:os';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { failureReason } from '../../../shared/words/failure.ts';
import { accountsNow, addAccountsListener } from '../../accounts/accounts-store.ts';
import { devSetting } from '../../dev-settings.ts';
import { canBeChecked, isOffline, learnStatus, noteCheck, showStatus } from './known-status.ts';
import { lookUp } from './look-up.ts';

const ROUND_MS = 60_000;
const NETWORK_MS = 2000;
const AGAIN_MS = 10_000;

let running = false;
let wanted = false;
let askedAgainAt = Number.NEGATIVE_INFINITY;

/** Looks all streamers up now, every minute, when one is added, and when the network comes or goes. */
export function startLiveChecks() {
  if (devSetting('STROVIA_LIVE_STATUS') === 'off') return;
  let known = whom();
  addAccountsListener(() => {
    const now = whom();
    const isNew = [...now].some((streamer) => !known.has(streamer));
    known = now;
    // A star or a group is no reason to ask for everybody.
    if (isNew) checkAll();
    else showStatus();
  });
  let wasUp = isNetworkUp();
  setInterval(() => {
    const isUp = isNetworkUp();
    if (isUp === wasUp) return;
    wasUp = isUp;
    noteCheck({ offline: !isUp });
    checkAll();
  }, NETWORK_MS).unref();
  setInterval(checkAll, ROUND_MS).unref();
  checkAll();
}

/** A stream plays or a site has answered: whoever is said to be offline may no longer be. */
export function noteAnswer() {
  // Streams may play while the streamers can't be looked up, and each of their playlists is an answer.
  if (!isOffline() || performance.now() - askedAgainAt < AGAIN_MS) return;
  askedAgainAt = performance.now();
  checkAll();
}

const checked = () => accountsNow().streamers.filter(canBeChecked);
const whom = () => new Set(checked().map(({ id, platform, channel }) => `${id} ${platform} ${channel}`));
const isNetworkUp = () => Object.values(networkInterfaces()).some((found) => found?.some(({ internal }) => !internal));

/** One round at a time, and at most one more that waits. */
async function checkAll() {
  wanted = true;
  if (running) return;
  running = true;
  while (wanted) {
    wanted = false;
    await checkRound(checked()).catch((error) => console.error('[live] a round of checks failed', error));
  }
  running = false;
}

async function checkRound(streamers: readonly Streamer[]) {
  let answered = 0;
  const failures: unknown[] = [];
  await lookUp(streamers, {
    found: (streamer, status) => {
      answered += 1;
      learnStatus(streamer, status);
    },
    failed: (some, error) => {
      if (failures.length === 0) console.warn(`[live] couldn't check ${some.length} streamers:`, error);
      failures.push(error);
    },
  });
  const unreachable = failures.length > 0 && failures.every((error) => failureReason(error) === 'connection');
  const offline = answered === 0 && (streamers.length > 0 ? unreachable : !isNetworkUp());
  noteCheck({ offline, ready: true });
}
