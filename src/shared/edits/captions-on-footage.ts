import { freeCaptions } from '../captions/held-captions.ts';
import { clamp } from '../clamp.ts';
import { type Caption, MIN_CAPTION } from '../project/caption.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import { patched } from '../project/kept.ts';
import { byStart } from '../project/order.ts';
import { clipEnd, EPS, isUnder, overlaps, sourceAt, timelineAt } from '../project/time.ts';
import type { CaptionTrack } from './retime-captions.ts';

interface Stretch {
  readonly start: number;
  readonly end: number;
}

/**
 * Captions and heard words after clips changed their speed: each stays with what is heard under it. Over a cut whose
 * sides no longer fit together, it belongs to the clip under its middle, and ends there.
 */
export function captionsOnFootage(project: Project, after: readonly Clip[]): CaptionTrack {
  const { video, captions, captionWords, settings } = freeCaptions(project);
  const moves = video.map((clip) => ({ clip, now: after.find(({ id }) => id === clip.id) ?? clip }));

  function carry({ start, end }: Stretch): Stretch {
    const under = moves.filter(({ clip }) => overlaps(clip, { start, duration: end - start }));
    const [first] = under;
    const shift = first ? first.now.start - first.clip.start : 0;
    const onlyMoved = ({ clip, now }: (typeof moves)[number]) =>
      now.speed === clip.speed && Math.abs(now.start - clip.start - shift) <= EPS;
    if (under.every(onlyMoved)) return { start: start + shift, end: end + shift };
    const middle = under.find(({ clip }) => isUnder(clip, (start + end) / 2));
    if (!middle) return { start, end };
    const { clip, now } = middle;
    const moved = (time: number) => clamp(timelineAt(now, sourceAt(clip, time)), now.start, clipEnd(now));
    return { start: moved(start), end: moved(end) };
  }

  /** Captions hold the offset, their words don't. */
  function carryCaption(caption: Caption): Caption {
    const { captionOffset } = settings;
    const heard = { start: Math.max(0, caption.start - captionOffset), end: clipEnd(caption) - captionOffset };
    const moved = carry(heard);
    const start = caption.start + moved.start - heard.start;
    const duration = caption.duration + (moved.end - heard.end) - (start - caption.start);
    return patched(caption, { start, duration: Math.max(MIN_CAPTION, duration) });
  }

  return {
    captions: captions.map(carryCaption).toSorted(byStart),
    heldCaptions: [],
    captionWords: captionWords.map((word) => patched(word, carry(word))).toSorted(byStart),
  };
}
