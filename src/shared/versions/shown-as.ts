import type { Project } from '../project/document.ts';
import type { Cam, FacecamBlock } from '../project/facecam.ts';
import { clipEnd, EPS, isWithin, type Span } from '../project/time.ts';

/** The block that a facecam block came from in an edit that may have split, moved or copied it. */
export function shownAs(block: FacecamBlock, before: Project, after: Project): FacecamBlock | undefined {
  const itself = before.facecams.find(({ id }) => id === block.id);
  if (itself) return itself;
  const alike = before.facecams.filter(
    (other) => sameCams(other.cams, block.cams) && sameCams(other.found, block.found),
  );
  const covering = (span: Span) => alike.find((other) => isWithin(span, other));
  const copied = placeBeforeCopy(block, before, after);
  return covering(block) ?? (copied && covering(copied)) ?? nearest(alike, block);
}

/** Where the block would lie on the clip that was copied together with it. */
function placeBeforeCopy(block: FacecamBlock, before: Project, after: Project): Span | undefined {
  const middle = block.start + block.duration / 2;
  const clip = after.video.find((clip) => clip.start <= middle && middle < clipEnd(clip));
  if (!clip || before.video.some(({ id }) => id === clip.id)) return undefined;
  const source = before.video.find(
    (other) =>
      other.mediaId === clip.mediaId &&
      Math.abs(other.in - clip.in) < EPS &&
      Math.abs(other.duration - clip.duration) < EPS,
  );
  return source && { start: block.start + source.start - clip.start, duration: block.duration };
}

function nearest(blocks: readonly FacecamBlock[], span: Span): FacecamBlock | undefined {
  const gap = (block: FacecamBlock) => Math.max(0, block.start - clipEnd(span), span.start - clipEnd(block));
  return blocks.toSorted((one, other) => gap(one) - gap(other))[0];
}

function sameCams(one: readonly Cam[], other: readonly Cam[]): boolean {
  const boxes = (cams: readonly Cam[]) => JSON.stringify(cams.map(({ box, kind }) => [box, kind]));
  return boxes(one) === boxes(other);
}
