import type { FileFilter } from '../../platform/desktop/file-chooser.ts';
import type { MediaKind } from '../../shared/project/media.ts';
import { MEDIA_EXTENSIONS } from '../../shared/project/media-kind.ts';
import { translate } from '../core/translate.ts';
import { mediaMessages } from './media-messages.ts';

const NAMES = { video: mediaMessages.videos, audio: mediaMessages.audio, image: mediaMessages.pictures };

/** Lets a file dialog show the files of one kind. */
export const kindFilter = (kind: MediaKind): FileFilter => ({
  name: translate(NAMES[kind]),
  extensions: MEDIA_EXTENSIONS[kind],
});
