import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import type { Media } from '../project/media.ts';
import { projectLength, sortedClips } from '../project/queries.ts';
import { clipEnd, sourceAt } from '../project/time.ts';
import type { JoinWindow } from '../project/transition-windows.ts';

/** Pieces, gaps and distances between cuts up to this long, in seconds, do not count. */
export const MIN_GAP = 0.001;

/** A stretch of the main track without a clip. */
interface GapSegment {
  kind: 'gap';
  duration: number;
}

/** A clip, or as much of it as looks the same. */
export interface ClipSegment {
  kind: 'clip';
  /** The main-track clip with the times of this piece. */
  clip: Clip;
  media: Media;
  duration: number;
  facecam: FacecamBlock | null;
}

export type TimelineSegment = GapSegment | ClipSegment;

/**
 * What the output is put together from, in order and without holes. The windows given keep changes of the facecam
 * layout out of their halves; splits are times at which every piece is cut as well.
 */
export function timelineSegments(
  project: Project,
  windows: readonly JoinWindow[] = [],
  splits: readonly number[] = [],
): TimelineSegment[] {
  const media = new Map(project.media.map((item) => [item.id, item]));
  const blocks = project.facecams.filter((block) => !block.suggested);
  const segments: TimelineSegment[] = [];
  let cursor = 0;
  for (const clip of sortedClips(project)) {
    const source = media.get(clip.mediaId);
    if (!source) continue;
    segments.push(...gaps(cursor, clip.start, splits));
    const piece = { clip, media: source, blocks, splits };
    segments.push(...clipPieces(piece, into(windows, clip), outOf(windows, clip)));
    cursor = Math.max(cursor, clipEnd(clip));
  }
  return [...segments, ...gaps(cursor, projectLength(project), splits)];
}

const into = (windows: readonly JoinWindow[], clip: Clip) => windows.find(({ b }) => b.id === clip.id);
const outOf = (windows: readonly JoinWindow[], clip: Clip) => windows.find(({ a }) => a.id === clip.id);

/** The whole clips and the gaps between them: all that the sound of the main track depends on. */
export function soundSegments(project: Project): TimelineSegment[] {
  return timelineSegments({ ...project, facecams: [] });
}

function gaps(from: number, to: number, splits: readonly number[]): GapSegment[] {
  if (to - from <= MIN_GAP) return [];
  return spans([from, ...inside(splits, from, to), to]).map(([start, end]) => ({ kind: 'gap', duration: end - start }));
}

interface ClipToCut {
  clip: Clip;
  media: Media;
  blocks: readonly FacecamBlock[];
  splits: readonly number[];
}

function clipPieces(
  { clip, media, blocks, splits }: ClipToCut,
  coming: JoinWindow | undefined,
  going: JoinWindow | undefined,
): ClipSegment[] {
  const end = clipEnd(clip);
  /** Both pictures of a transition keep one facecam layout from its start to its end. */
  const outsideWindows = (time: number) => {
    if (going && time > going.from && time < going.cut) return going.from;
    if (coming && time > coming.cut && time < coming.to) return coming.to;
    return time;
  };
  const edges = blocks.flatMap((block) => [block.start, clipEnd(block)]).map(outsideWindows);
  const cuts = [clip.start, ...inside([...edges, ...splits], clip.start, end), end];

  return spans(cuts).map(([from, to]) => {
    let probe = (from + to) / 2;
    if (coming && near(from, coming.cut)) probe = coming.cut + MIN_GAP;
    if (going && near(to, going.cut)) probe = going.cut - MIN_GAP;
    const shown = blocks.find((block) => block.cams.length > 0 && block.start <= probe && probe < clipEnd(block));

    return {
      kind: 'clip',
      clip: { ...clip, start: from, in: sourceAt(clip, from), duration: to - from },
      media,
      duration: to - from,
      facecam: media.kind === 'video' ? (shown ?? null) : null,
    };
  });
}

const near = (one: number, other: number) => Math.abs(one - other) <= MIN_GAP;

function inside(times: readonly number[], from: number, to: number): number[] {
  return times.filter((time) => time - from > MIN_GAP && to - time > MIN_GAP).sort((one, other) => one - other);
}

/** Neighbouring times as pairs, without those that are hardly apart. */
function spans(times: readonly number[]): [number, number][] {
  return times.flatMap((to, index): [number, number][] => {
    const from = times[index - 1];
    return from !== undefined && to - from > MIN_GAP ? [[from, to]] : [];
  });
}
