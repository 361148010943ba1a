import { dirname } from 'node:path';
import type { mediaRequests } from '../../bridge/channels/media.ts';
import { existingFolder } from '../../platform/desktop/existing-folder.ts';
import type { FileRequest } from '../../platform/desktop/file-chooser.ts';
import type { MediaKind } from '../../shared/project/media.ts';
import { fileNameOf } from '../../shared/project/media-kind.ts';
import type { Handlers } from '../core/handlers.ts';
import { translate } from '../core/translate.ts';
import { videosFolder } from '../core/user-data.ts';
import { trackUsage, trackUsageOnce } from '../reports/track-usage.ts';
import { chooseFiles } from './choose-files.ts';
import { findMovedMedia } from './find-moved-media.ts';
import { importMedia } from './import-media.ts';
import { kindFilter } from './kind-filter.ts';
import { mediaPathOf, missingMediaIds } from './media-files.ts';
import { mediaMessages } from './media-messages.ts';
import { keepPastedPicture } from './pasted-picture.ts';

export const mediaHandlers: Handlers<keyof typeof mediaRequests> = {
  missingMedia: async (ids) => {
    const missing = await missingMediaIds(ids);
    if (missing.length > 0) {
      trackUsageOnce(`missing:${missing.toSorted()}`, 'media_missing', { count: missing.length });
    }
    return missing;
  },
  findMedia: async (target, others, window) => {
    const oldPath = mediaPathOf(target.id);
    if (oldPath === undefined) return { status: 'cancelled' };
    const [chosen] = await chooseFiles(window, 'find-media', await findRequest(oldPath, target.kind));
    if (chosen === undefined) return { status: 'cancelled' };
    const answer = await findMovedMedia(target, others, chosen);
    const found = answer.status === 'found' ? Object.keys(answer.found).length : 0;
    trackUsage('media_find', { kind: target.kind, result: answer.status, found });
    return answer;
  },
  pastePicture: async (bytes) => {
    const path = await keepPastedPicture(bytes);
    return importMedia(path === null ? [] : [path]);
  },
};

async function findRequest(oldPath: string, kind: MediaKind): Promise<FileRequest> {
  return {
    pick: 'file',
    title: translate(mediaMessages.findFile, { name: fileNameOf(oldPath) }),
    startAt: (await nearestFolder(oldPath)) ?? videosFolder(),
    filters: [kindFilter(kind)],
  };
}

/** What is left of the way to a file. */
async function nearestFolder(path: string): Promise<string | null> {
  const parent = dirname(path);
  return parent === path ? null : ((await existingFolder(parent)) ?? nearestFolder(parent));
}
