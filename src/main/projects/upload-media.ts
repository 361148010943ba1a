import type { FileRequest } from '../../platform/desktop/file-chooser.ts';
import { MEDIA_EXTENSIONS } from '../../shared/project/media-kind.ts';
import { prepareCaptionsOf } from '../captions/background-captions.ts';
import type { Handlers } from '../core/handlers.ts';
import { currentSettings } from '../core/settings.ts';
import { translate } from '../core/translate.ts';
import { chooseFiles } from '../media/choose-files.ts';
import { importMedia } from '../media/import-media.ts';
import { buildNewProject } from './build-project.ts';
import { chooseFilesMessages } from './choose-files-messages.ts';

export const uploadHandlers: Handlers<'importMedia'> = {
  importMedia: async (given, window) => {
    const imported = await importMedia(given ?? (await chooseFiles(window, 'upload-media', uploadRequest())));
    if (currentSettings().backgroundCaptions) {
      // As if each video were a project of its own: that is what most become.
      for (const { kind, path } of imported.items) {
        if (kind === 'video') prepareCaptionsOf(() => buildNewProject([path]));
      }
    }
    return imported;
  },
};

function uploadRequest(): FileRequest {
  const filter = {
    name: translate(chooseFilesMessages.videoAudioImages),
    extensions: Object.values(MEDIA_EXTENSIONS).flat(),
  };
  return { pick: 'files', title: translate(chooseFilesMessages.uploadMedia), filters: [filter] };
}
