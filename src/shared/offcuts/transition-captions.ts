import { freeCaptions, holdCaptions } from '../captions/held-captions.ts';
import type { Caption } from '../project/caption.ts';
import type { Clip } from '../project/clip.ts';
import { wholeId } from '../project/cut-ids.ts';
import type { Project } from '../project/document.ts';
import type { CutCaption, Offcut } from '../project/offcut.ts';
import { byStart } from '../project/order.ts';
import { clipEnd, EPS, MIN_CLIP, sourceEnd, timelineAt } from '../project/time.ts';
import { meet, piecesBeside, textOfPieces } from './pieces.ts';

/**
 * A transition plays on what it took off two clips: captions that were cut there are whole again, and only shorter. One of
 * which hardly any time is left has no place to show.
 */
export function withWordsPlayedOn(held: Project, a: Clip, b: Clip): Project {
  const project = freeCaptions(held);
  const offset = project.settings.captionOffset;
  const cut = { from: clipEnd(a) + offset, to: clipEnd(a) + offset };
  const isTaken = ({ clipId, from, to }: Offcut, clip: Clip) =>
    clipId === clip.id && (clip === a ? meet(from, sourceEnd(a)) : meet(to, b.in));
  const taken = [a, b].flatMap((clip) =>
    project.offcuts
      .filter((offcut) => isTaken(offcut, clip))
      .flatMap(({ captions }) => captions.map((part) => ({ clip, part }))),
  );

  let { captions } = project;
  const shown = new Set<CutCaption>();
  for (const id of new Set(taken.map(({ part }) => wholeId(part.id)))) {
    const parts = taken.filter(({ part }) => wholeId(part.id) === id);
    const wholeText = parts[0]?.part.wholeText;
    const [before, after] = piecesBeside(captions, { id }, cut, cut);
    const rests = parts.flatMap(({ clip, part }) => restIn(clip, part, offset));
    const left = [before, after, ...rests].filter((piece) => piece !== undefined);
    const [first] = left;
    const start = Math.min(...left.map((piece) => piece.start));
    const duration = Math.max(...left.map(clipEnd)) - start;
    const hasPlace = before || after || duration >= MIN_CLIP;
    if (wholeText === undefined || !first || !hasPlace) continue;
    const text = textOfPieces([before?.text, ...parts.map(({ part }) => part.text), after?.text], wholeText);
    const whole = { ...first, start, duration, text };
    captions = [...captions.filter((caption) => caption !== before && caption !== after), whole];
    for (const { part } of parts) shown.add(part);
  }
  const offcuts = project.offcuts.map((offcut) => ({
    ...offcut,
    captions: offcut.captions.map((part) => (shown.has(part) ? { ...part, text: '', words: [] } : part)),
  }));
  return holdCaptions({ ...project, captions: captions.toSorted(byStart), offcuts });
}

/** Where a caption still shows on a clip, though without a word. */
function restIn(clip: Clip, { id, start, duration }: CutCaption, offset: number): Caption[] {
  const [from, to] = [Math.max(start, clip.in), Math.min(start + duration, sourceEnd(clip))];
  const rest = { id, start: timelineAt(clip, from) + offset, duration: (to - from) / clip.speed, text: '' };
  return rest.duration > EPS ? [rest] : [];
}
