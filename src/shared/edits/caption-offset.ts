import { pairWords } from '../captions/edited-words.ts';
import { HOLD_SECONDS } from '../captions/group-words.ts';
import { MIN_CAPTION } from '../project/caption.ts';
import type { Project } from '../project/document.ts';
import { byStart } from '../project/order.ts';
import { videoEnd } from '../project/queries.ts';
import { clipEnd, EPS, type Span } from '../project/time.ts';
import { splitWords } from '../text-words.ts';
import { captionsUntilEnd } from './captions-until-end.ts';

/** Shows all captions earlier or later, as far as the video goes. */
export function setCaptionOffset(project: Project, captionOffset: number): Project {
  const change = captionOffset - project.settings.captionOffset;
  if (change === 0) return project;
  const whole = cutCaptions(project);
  const captions = project.captions.map((caption) => {
    const { start, duration } = whole.get(caption.id) ?? caption;
    return { ...caption, start: Math.max(0, start + change), duration };
  });
  return captionsUntilEnd({ ...project, settings: { ...project.settings, captionOffset }, captions });
}

/**
 * Where captions would be that the end of the video cut off. They don't know any more, but the words do that they still
 * read as.
 */
function cutCaptions(project: Project): ReadonlyMap<string, Span> {
  const { captionOffset } = project.settings;
  const end = videoEnd(project);
  const last = project.captions.filter((caption) => Math.abs(clipEnd(caption) - end) <= EPS).toSorted(byStart);
  const from = (last[0]?.start ?? end) - captionOffset - EPS;
  const texts = last.map(({ text }) => splitWords(text));
  const heard = pairWords(
    project.captionWords.filter(({ start }) => start >= from),
    texts.flat(),
  );
  const cut = last.flatMap((caption, place) => {
    const words = heard.splice(0, texts[place]?.length);
    const start = (words[0]?.start ?? Number.NaN) + captionOffset;
    const duration = (words.at(-1)?.end ?? Number.NaN) + captionOffset - start;
    const isOwn = words.every(Boolean) && Math.abs(Math.min(start, end - MIN_CAPTION) - caption.start) <= EPS;
    return isOwn && start + duration > end ? [{ id: caption.id, start, duration }] : [];
  });
  const spans = cut.map(({ id, start, duration }, place): [string, Span] => {
    const room = (cut[place + 1]?.start ?? Number.POSITIVE_INFINITY) - start;
    return [id, { start, duration: room < duration + HOLD_SECONDS ? room : duration }];
  });
  return new Map(spans);
}
