import type { AppWindow } from '../../platform/app-window.ts';
import type { Shell } from '../../platform/shell.ts';
import { devSetting } from '../dev-settings.ts';
import { sessionToken } from '../sign-in/session.ts';
import { getSignInStatus, onSignInChange } from '../sign-in/sign-in-status.ts';
import { loadTemplates } from '../templates/template-store.ts';
import { expectLostItems } from './after-damage.ts';
import { runSync } from './run-sync.ts';
import { onOwnChange } from './stores.ts';
import { withdrawSyncQuestion } from './sync-choice.ts';
import { loadSyncState } from './sync-state.ts';

/** In ms: after the last of several changes, between two runs, and before a window that comes to the front starts one. */
const DELAY = 3000;
const INTERVAL = 5 * 60 * 1000;
const FOCUS_GAP = 30_000;

let timer: NodeJS.Timeout | undefined;
let startedAt = 0;
let isRunning = false;
let isWanted = false;

function scheduleSync(delay: number) {
  clearTimeout(timer);
  timer = setTimeout(runSingly, delay);
}

/** One run at a time; all that is asked for meanwhile becomes a single further one. */
async function runSingly() {
  if (isRunning) {
    isWanted = true;
    return;
  }
  isRunning = true;
  startedAt = Date.now();
  await runSync();
  isRunning = false;
  if (isWanted) scheduleSync(0);
  isWanted = false;
}

/** From now on the user's streamers, groups, templates and preferences are the same on every computer. */
export async function startSync(_: Shell, window: Pick<AppWindow, 'on'>) {
  await Promise.all([loadSyncState(), loadTemplates()]);
  await expectLostItems();

  const delay = Number(devSetting('STROVIA_SYNC_DELAY_MS') ?? DELAY);
  onOwnChange(() => sessionToken() && scheduleSync(delay));
  const session = () => (getSignInStatus().state === 'signed-in' ? sessionToken() : null);
  let seen = session();
  onSignInChange(() => {
    const now = session();
    if (now === seen) return;
    seen = now;
    withdrawSyncQuestion();
    scheduleSync(0);
  });
  window.on('focus', () => {
    if (sessionToken() && Date.now() - startedAt > FOCUS_GAP) scheduleSync(0);
  });
  const interval = Number(devSetting('STROVIA_SYNC_INTERVAL_MS') ?? INTERVAL);
  setInterval(() => sessionToken() && scheduleSync(0), interval).unref();
  scheduleSync(0);
}
