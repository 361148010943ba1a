import { join } from 'node:path';
import { SafeIdSchema } from '../../shared/project/fields.ts';
import { inUserData } from './user-data.ts';

/** Where the media library keeps its pictures and fonts. */

export const thumbnailsFolder = inUserData('thumbnails');
/** None for an id that could lead out of the folder: the page may name its media as it likes. */
export const thumbnailPath = (mediaId: string): string | undefined =>
  SafeIdSchema.safeParse(mediaId).success ? join(thumbnailsFolder, `${mediaId}.jpg`) : undefined;

export const clipFramesFolder = inUserData('clip-frames');
export const clipFramePath = (clipId: string) => join(clipFramesFolder, `${clipId}.jpg`);

export const fontsFolder = inUserData('fonts');
export const avatarsFolder = inUserData('avatars');
export const overlayPicturesFolder = inUserData('overlay-pictures');
export const overlayPreviewFolder = inUserData('overlay-preview');
export const pastedPicturesFolder = inUserData('pasted-pictures');
