import { chmodSync, mkdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { standardFolders } from '../../platform/desktop/standard-folders.ts';
import { devSetting, settingsEnvironment } from '../dev-settings.ts';

const standard = standardFolders(process.platform, settingsEnvironment());

/** Where every document of this user lives. */
export const userDataFolder = devSetting('STROVIA_USER_DATA') ?? join(standard.applicationData, 'Strovia');

export const inUserData = (...names: string[]) => join(userDataFolder, ...names);

/** For files that a run needs for a while; what is left there is removed after a day. */
export const ownTempFolder = inUserData('tmp');

/** For what can be made again at any time. Every user-data folder has its own. */
export const cacheFolder = join(standard.cache, basename(userDataFolder));

/** The profile of the browser that opens links where the user has none. */
export const outsideBrowserFolder = inUserData('outside-browser');

/** The user's own videos. */
export const videosFolder = () => standard.videos;

/** Where rendered files go unless the user chooses another folder. */
export const defaultOutputFolder = () => devSetting('STROVIA_OUTPUT') ?? join(standard.videos, 'Strovia');

/** Where clips of streams and links are saved. */
export const capturesFolder = () => devSetting('STROVIA_CAPTURES') ?? join(standard.videos, 'Strovia', 'Captures');

/** Nobody but the user may look in, also when the folder is from before that was so. */
export function createUserDataFolder() {
  mkdirSync(userDataFolder, { recursive: true, mode: 0o700 });
  if (process.platform !== 'win32') chmodSync(userDataFolder, 0o700);
}
