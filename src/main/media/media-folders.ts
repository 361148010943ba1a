import { join } from 'node:path';
import { inUserData } from '../core/user-data.ts';

/** Where the media library keeps its pictures and fonts. */

export const thumbnailsFolder = inUserData('thumbnails');
export const thumbnailPath = (mediaId: string) => join(thumbnailsFolder, `${mediaId}.jpg`);

export const clipFramesFolder = inUserData('clip-frames');
export const clipFramePath = (clipId: string) => join(clipFramesFolder, `${clipId}.jpg`);

export const fontsFolder = inUserData('fonts');
export const avatarsFolder = inUserData('avatars');
export const overlayPicturesFolder = inUserData('overlay-pictures');
export const overlayPreviewFolder = inUserData('overlay-preview');
export const pastedPicturesFolder = inUserData('pasted-pictures');
