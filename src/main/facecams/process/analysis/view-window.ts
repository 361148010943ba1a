import { type BoxedSearch, boxedCams, boxedSearch } from '../boxed/boxed-cams.ts';
import { byScore, type CamCandidate } from '../boxed/cam-candidate.ts';
import { findCandidates } from '../boxed/candidates.ts';
import { withoutStretched } from '../boxed/stretched-cams.ts';
import { suppressOverlaps } from '../boxed/suppress-overlaps.ts';
import { holdsPoint, identifyFaces, type MarkedFace } from '../faces/face-finder.ts';
import type { Box, Frame } from '../frames/frame.ts';
import { greenscreenCams, type OuterFrames } from '../layouts/greenscreen-cams.ts';
import { gridCams } from '../layouts/grid-cams.ts';
import { type AnalysisConfig, aroundKnownFaces, awayFromEdges, relaxedGreenscreen } from '../rules/analysis-config.ts';
import { skinBlobs } from '../window/skin.ts';
import { middleOf, type WindowMaps, windowMaps } from '../window/window-maps.ts';
import { isSameCam } from './clusters.ts';
import type { AnalysisContext } from './context.ts';

/** What the frames around one moment show. */
export interface WindowView {
  readonly maps: WindowMaps;
  readonly faces: readonly Box[];
  /** How much each face is like the streamer's; empty when nobody asked. */
  readonly marked: readonly MarkedFace[];
  readonly search: BoxedSearch;
  /** Certain cams, then further people without a background, further boxes, and the cells of a wall. */
  readonly cams: readonly CamCandidate[];
  readonly extra: readonly CamCandidate[];
  readonly relaxed: readonly CamCandidate[];
  readonly grids: readonly CamCandidate[];
}

export async function viewWindow(
  { cv, finder, rescorer }: AnalysisContext,
  frames: readonly Frame[],
  config: AnalysisConfig,
): Promise<WindowView> {
  const maps = windowMaps(cv, frames);
  const middle = middleOf(frames);
  const seen = await finder.detect(middle);
  const faces = seen.map(({ box }) => box);
  const wantsMarks = config.id_refs !== null && (config.id_face_evidence || config.id_rank_boost !== 0);
  const marked = wantsMarks ? await identifyFaces(finder, middle, seen, config.id_refs ?? []) : [];
  const search = boxedSearch(findCandidates(maps, faces, config), rescorer);

  // Whether a person stays in place can't be told from a single frame.
  const outer = frames.length > 1 ? outerFrames([frames[1], frames[frames.length - 2]]) : null;
  const peopleWithout = async (taken: readonly CamCandidate[], rules: AnalysisConfig) =>
    outer ? greenscreenCams(cv, maps, outer, taken, rules, faces) : [];
  const boxedUnder = (rules: AnalysisConfig) => withoutStretched(search, boxedCams(search, rules), rules);
  const boxed = boxedUnder(config);
  const cams = suppressOverlaps(
    [...boxed, ...(await peopleWithout(boxed, config))].sort(byScore),
    config.nms_iou,
    config.nms_contain,
  );
  const isNew = (cam: CamCandidate) => !cams.some((other) => isSameCam(cam, other));
  const extra = (await peopleWithout(cams, relaxedGreenscreen(config))).filter(isNew);
  const relaxed = boxedUnder(awayFromEdges(config)).filter(isNew);
  relaxed.push(...camsOfKnownFaces(search, marked, [...cams, ...relaxed], config));
  const grids = gridCams(maps, search.found.lines, faces, config);
  return { maps, faces, marked, search, cams, extra, relaxed, grids };

  function outerFrames(both: readonly Frame[]): OuterFrames {
    let found: Promise<Box[][]> | undefined;
    return {
      blobs: both.map((frame) => skinBlobs(cv, frame)),
      faces: () => {
        found ??= detectEach(both);
        return found;
      },
    };
  }

  async function detectEach(both: readonly Frame[]): Promise<Box[][]> {
    const all: Box[][] = [];
    for (const frame of both) all.push((await finder.detect(frame)).map(({ box }) => box));
    return all;
  }
}

/** Boxes around the streamer's own face that the rules alone would not take. */
function camsOfKnownFaces(
  search: BoxedSearch,
  marked: readonly MarkedFace[],
  taken: readonly CamCandidate[],
  config: AnalysisConfig,
): CamCandidate[] {
  const own = marked.filter(({ similarity }) => similarity >= config.id_bar);
  if (config.id_add_thr === null || own.length === 0) return [];
  return boxedCams(search, aroundKnownFaces(config, config.id_add_thr)).filter(
    (cam) =>
      own.some(({ box: [x0, y0, x1, y1] }) => holdsPoint(cam.box, (x0 + x1) / 2, (y0 + y1) / 2)) &&
      !taken.some((other) => isSameCam(cam, other)),
  );
}
