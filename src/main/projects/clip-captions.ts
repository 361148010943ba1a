import { prepareCaptionsOf } from '../captions/background-captions.ts';
import { prefetchYoutubeCaptions } from '../captions/youtube/youtube-captions.ts';
import { currentSettings } from '../core/settings.ts';
import { sourceOf } from '../media/capture-sources.ts';
import { captionsOnOpenFor } from '../templates/new-clip-template.ts';
import { buildNewProject } from './build-project.ts';

/** Has the captions of a new clip file ready when the Editor opens it. Nobody waits for it, and it never fails. */
export async function prepareClipCaptions(path: string, streamerId: string | null) {
  const source = sourceOf(path);
  // The footage of a live stream is in no video yet.
  if (source && source.liveAt === undefined) prefetchYoutubeCaptions(source);
  const areWanted = await captionsOnOpenFor(streamerId).catch(() => false);
  if (areWanted) prepareCaptionsOf(() => buildNewProject([path], streamerId), 'wanted');
  else if (currentSettings().backgroundCaptions) prepareCaptionsOf(() => buildNewProject([path]));
}
