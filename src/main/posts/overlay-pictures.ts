import { createHash } from 'node:crypto';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { AppWindow } from '../../platform/app-window.ts';
import type { AppSettings } from '../../shared/settings/app-settings.ts';
import { overlayPicturesFolder } from '../core/media-folders.ts';
import { currentSettings, onSettingsSaved } from '../core/settings.ts';
import { removeOld } from '../core/temporary-files.ts';
import { translate } from '../core/translate.ts';
import { chooseFiles } from '../media/choose-files.ts';
import { kindFilter } from '../media/kind-filter.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { PICTURE_ENDINGS, pictureType } from '../tools/picture-marks.ts';
import { readPicture } from '../tools/read-picture.ts';
import { overlayPictureMessages } from './overlay-picture-messages.ts';

const MOST_BYTES = 20 * 1024 * 1024;
/** A picture that was just kept may be on its way into the settings. */
const GRACE_MS = 120_000;

/** The names that the last pruning spared. */
let spared = '';

/** Keeps a picture for the phone overlay; answers the name by which the page shows it, or null for no picture. */
export async function keepOverlayPicture(bytes: Uint8Array): Promise<string | null> {
  const type = pictureType(bytes);
  if (!type || bytes.length > MOST_BYTES) return null;
  const name = `${createHash('sha256').update(bytes).digest('hex').slice(0, 36)}.${PICTURE_ENDINGS[type]}`;
  await writeFile(join(await ensureFolder(overlayPicturesFolder), name), bytes);
  return name;
}

export async function chooseOverlayPicture(window: AppWindow): Promise<string | null> {
  const request = {
    pick: 'file',
    title: translate(overlayPictureMessages.choosePicture),
    filters: [kindFilter('image')],
  } as const;
  const [path] = await chooseFiles(window, 'overlay-picture', request);
  const bytes = path === undefined ? null : await readPicture(path, MOST_BYTES);
  if (!bytes) return null;
  return keepOverlayPicture(bytes).catch((error) => {
    console.warn("[overlay preview] couldn't keep a picture:", error);
    return null;
  });
}

/** From now on, pictures go when the settings no longer name them. */
export const pruneOverlayPictures = () => onSettingsSaved((saved) => void prune(saved));

async function prune(saved: AppSettings) {
  const named = [saved, currentSettings()].flatMap(({ overlayDetails }) => [
    overlayDetails.picture,
    overlayDetails.soundPicture,
  ]);
  const names = new Set(named.filter((name) => name !== null));
  const now = [...names].join('|');
  if (now === spared) return;
  spared = now;
  await removeOld(overlayPicturesFolder, (name) => !names.has(name), GRACE_MS);
}
