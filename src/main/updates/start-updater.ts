/*
 * Decides at startup whether this run looks for updates and in which way. An AppImage with a key
 * gets a full updater, wired to the window, the renders and the captures; other packages get an
 * hourly look at the feed that only sets the status. The exports at the end go through the
 * module's `updater` and do nothing while it is null.
 */
import type { updateRequests } from '../../bridge/channels/updates.ts';
import type { AppWindow } from '../../platform/app-window.ts';
import { buildSettings } from '../build-settings.ts';
import type { Handlers } from '../core/handlers.ts';
import { devSetting, settingsEnvironment } from '../dev-settings.ts';
import { capturesSaved } from '../media/running-captures.ts';
import { renderQueue } from '../render/render-engine.ts';
import { appImage } from './app-image.ts';
import { readFeed } from './update-feed.ts';
import { createUpdater, getUpdateStatus, setUpdateStatus, type Updater } from './updater.ts';
import { isNewer } from './versions.ts';

const CHECK_EVERY = 3_600_000;

let updater: Updater | null = null;

/** From now on looks for newer versions. An AppImage installs them, other packages only tell of them. */
export async function startUpdater(window: AppWindow) {
  // A preset status stands in for the whole updater: no feed is read and no timer starts.
  const shown = devSetting('STROVIA_UPDATE_TEST_STATUS');
  if (shown) return setUpdateStatus(JSON.parse(shown));
  const feed = devSetting('STROVIA_UPDATE_URL') ?? buildSettings.updateFeed;
  const isPackaged = SHIPPED || devSetting('STROVIA_UPDATES') === 'on';
  if (!feed || !isPackaged || process.platform !== 'linux') return;

  const { APPIMAGE, FLATPAK_ID } = settingsEnvironment();
  if (!APPIMAGE || FLATPAK_ID) {
    // `unref` keeps the timer from holding the process open.
    setInterval(() => tellOfNewer(feed), CHECK_EVERY).unref();
    return tellOfNewer(feed);
  }
  const publicKey = devSetting('STROVIA_UPDATE_KEY') ?? buildSettings.updateKey;
  if (!publicKey) return;
  // Assigned before `start` is awaited, because `start` ends only after the first check and any
  // download it begins, and the handlers must work meanwhile.
  updater = createUpdater(appImage(APPIMAGE, feed, publicKey), {
    isRendering: renderQueue.isRendering,
    capturesSaved,
    quit: () => window.close(),
  });
  await updater.start();
}

async function tellOfNewer(feed: string) {
  // A feed that can't be read leaves the status as it is until the next hour.
  const release = await readFeed(feed).catch(() => null);
  if (release && isNewer(release.version, buildSettings.version)) {
    setUpdateStatus({ state: 'available', version: release.version });
  }
}

export const keepCurrentVersion = () => updater?.keepCurrentVersion();
export const installUpdateAtQuit = () => updater?.installAtQuit();

export const updateHandlers: Handlers<keyof typeof updateRequests> = {
  updateStatus: getUpdateStatus,
  restartToUpdate: async () => (await updater?.restart()) ?? false,
};
