import { setTimeout as sleep } from 'node:timers/promises';
import type { AnswerRequest, AppWindow } from '../../../platform/app-window.ts';
import type { Shell } from '../../../platform/shell.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import { pushEventTo } from '../../core/push-event.ts';
import { translate } from '../../core/translate.ts';
import { inUserData } from '../../core/user-data.ts';
import { keepWindowPlace, readPlace, restorePlacement } from '../../core/window-place.ts';
import { hasFailedProjects } from '../../projects/project-files.ts';
import { trackUsage } from '../../reports/track-usage.ts';
import { reportOnWindow } from '../../reports/window-reports.ts';
import { keepCurrentVersion } from '../../updates/start-updater.ts';
import { closingMessages } from './closing-messages.ts';
import { reviveCrashedPage } from './crashed-page.ts';
import { offerToCloseHangingPage } from './hanging-page.ts';

/** Behind the page until it has drawn itself. */
export const WINDOW_BACKGROUND = '#18181b';

const MINIMUM_SIZE = { width: 1024, height: 640 };

/** Opens the window where it was left; it is empty until its page is loaded. */
export async function openMainWindow(shell: Shell, answer: AnswerRequest): Promise<AppWindow> {
  const file = inUserData('window.json');
  const window: AppWindow = await shell.openWindow({
    place: (displays) => restorePlacement(readPlace(file), displays),
    // Tiling desktops on Linux give a window the size they like.
    ...(process.platform === 'linux' ? {} : { minimumSize: MINIMUM_SIZE }),
    answer,
    mayLeave: () => mayClose(shell, window),
  });
  keepWindowPlace(window, file);
  watchFullScreen(window);
  offerToCloseHangingPage(shell, window);
  reviveCrashedPage(shell, window);
  reportOnWindow(window);
  return window;
}

/** So long the last words may take to reach the disk before the user is asked about them. */
const LAST_WORDS_LIMIT = 8000;

/** Whether the page holds the window only until its latest save is through. */
async function letsGoOnceSaved(window: AppWindow): Promise<boolean> {
  const end = Date.now() + LAST_WORDS_LIMIT;
  while (!hasFailedProjects() && Date.now() < end) {
    if (!(await window.isHeld())) return true;
    await sleep(50);
  }
  return false;
}

/** The page holds the window while its latest changes are not saved. */
async function mayClose(shell: Shell, window: AppWindow): Promise<boolean> {
  if (await letsGoOnceSaved(window)) return true;
  const close = { text: translate(closingMessages.closeAnyway), leaves: true };
  const keep = { text: translate(closingMessages.keepOpen), leaves: false };
  const onMac = process.platform === 'darwin';
  const buttons = onMac ? [keep, close] : [close, keep];
  const question = {
    message: translate(closingMessages.unsavedTitle),
    detail: translate(closingMessages.unsavedDetail),
    buttons: buttons.map(({ text }) => text),
    defaultButton: buttons.indexOf(keep),
    ...(onMac ? {} : { cancelButton: buttons.indexOf(keep) }),
  };
  const { button } = await shell.showMessage(question, window);
  const leaves = buttons[button]?.leaves ?? false;
  if (leaves) trackUsage('closed_unsaved');
  else keepCurrentVersion();
  return leaves;
}

function watchFullScreen(window: AppWindow) {
  let wasFull = isFullScreen(window);
  window.on('place', () => {
    const isFull = isFullScreen(window);
    if (isFull !== wasFull) pushEventTo(window, 'fullScreenChanged', isFull);
    wasFull = isFull;
  });
}

export const isFullScreen = (window: AppWindow) => window.place.state === 'fullscreen';

/** Shows a VOD that a notice told about. */
export async function openVodWindow(window: AppWindow, vodId: VodId | null) {
  await window.bringToFront();
  if (vodId !== null) pushEventTo(window, 'highlightsOpenVod', vodId);
}
