import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { sortedClips } from '../project/queries.ts';
import { playedStretch, type Stretch, unclaimed } from '../project/stretches.ts';
import { MIN_CLIP } from '../project/time.ts';
import { isHeardVideo } from '../render/sound-layers.ts';

/** Heard too on both sides: a word needs those around it, and a clip may be pulled out by as much. */
const AROUND_SECONDS = 15;

/** The clips whose sound is in the file. */
export const audible = (project: Project) =>
  sortedClips(project).filter(
    ({ mediaId, volume }) => volume > 0 && isHeardVideo(project.media.find(({ id }) => id === mediaId)),
  );

/** What of a stretch nobody has heard. No word is as short as what is left out. */
export const unheard = (stretch: Stretch, heard: readonly Stretch[]): Stretch[] =>
  unclaimed(stretch, heard).filter(({ from, to }) => to - from > MIN_CLIP);

/**
 * Whether a clip has captions of what is said in it: then so has whatever comes to play there, by any edit. Not so once the
 * user has taken them all away, nor in clips of earlier releases, which don't tell what of them was heard.
 */
export function isCaptionedByEar({ video, captions, heldCaptions, captionWords, captionsModel }: Project): boolean {
  const hasCaptions = captions.length + heldCaptions.length > 0;
  if (video.some(({ heard }) => heard)) return hasCaptions || captionWords.length === 0;
  // The captions went with their clips.
  return captionsModel !== null && !hasCaptions && captionWords.length === 0;
}

/** What plays and has no captions yet, although the rest has. */
export const soundWithoutCaptions = (project: Project): Project | null =>
  isCaptionedByEar(project) ? soundToHear(project, ({ heard = [] }) => heard) : null;

/** A project of what plays and isn't known yet, each stretch with a little on both sides; null if there is nothing. */
export function soundToHear(project: Project, known: (clip: Clip) => readonly Stretch[] = () => []): Project | null {
  const parts = audible(project)
    .flatMap((clip) => unheard(playedStretch(clip), known(clip)).map((part) => ({ clip, ...part })))
    .sort((one, other) => one.from - other.from);
  const reached = new Map<string, number>();
  const video: Clip[] = [];
  let start = 0;
  for (const { clip, from, to } of parts) {
    const { transition: _, ...plain } = clip;
    const file = project.media.find(({ id }) => id === clip.mediaId);
    const begin = Math.max(reached.get(clip.mediaId) ?? 0, from - AROUND_SECONDS);
    const end = Math.min(file?.duration ?? to, to + AROUND_SECONDS);
    // Heard with the last part already, or behind the end of its file.
    if (end - Math.max(begin, from) < MIN_CLIP) continue;
    video.push({ ...plain, speed: 1, start, in: begin, duration: end - begin });
    reached.set(clip.mediaId, end);
    start += end - begin;
  }
  return video.length > 0 ? { ...project, video } : null;
}
