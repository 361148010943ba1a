import { boxIoU } from '../../../../shared/facecams/overlap.ts';
import { byScore, type CamCandidate } from '../boxed/cam-candidate.ts';
import { suppressOverlaps } from '../boxed/suppress-overlaps.ts';
import { type Box, FRAME_HEIGHT, FRAME_PIXELS, FRAME_WIDTH } from '../frames/frame.ts';
import { f32 } from '../numbers/rounding.ts';
import { iouSingle } from '../numbers/single-iou.ts';
import { pairwiseMeanF32 } from '../numbers/sums.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { boxMean } from '../window/integral.ts';
import { morph, type OpenCv } from '../window/opencv.ts';
import { pixelBox, pixelBoxF32 } from '../window/sides.ts';
import { type Blob, components } from '../window/skin.ts';
import type { WindowMaps } from '../window/window-maps.ts';

const MOST_OVERLAP = 0.35;
/** How far a box reaches above and below a face, as a share of its height. */
const ABOVE = 0.12;
const BELOW = 3;

/** What an early and a late frame of the window show: a person stays about where they are. */
export interface OuterFrames {
  readonly blobs: readonly Blob[][];
  readonly faces: () => Promise<Box[][]>;
}

/** People without a background, who stand in front of the game: patches of skin close to the frame's edges. */
export async function greenscreenCams(
  cv: OpenCv,
  maps: WindowMaps,
  outer: OuterFrames,
  taken: readonly CamCandidate[],
  config: AnalysisConfig,
  faces: readonly Box[],
): Promise<CamCandidate[]> {
  const { blobs, labels } = components(cv, freeSkin(cv, maps, taken));
  const references = outer.blobs.map((all) => all.map(boxOf));
  const cams = blobs
    .filter(
      (blob) =>
        hasFaceShape(blob, config) &&
        activityOf(maps, labels, blob) >= f32(config.gs_min_activity) &&
        standsAtEdge(blob, config) &&
        references.every((boxes) => boxes.some((box) => boxIoU(boxOf(blob), box) >= config.gs_stable_iou)),
    )
    .flatMap((blob) => camAround(blob, config))
    .sort(byScore);
  if (config.gs_faces && faces.length > 0 && !taken.some(({ kind }) => kind === 'boxed')) {
    const outerFaces = await outer.faces();
    for (const face of faces) cams.push(...camAroundFace(maps, face, outerFaces, [...taken, ...cams], config));
    cams.sort(byScore);
  }
  return suppressOverlaps(cams, MOST_OVERLAP).slice(0, config.gs_max_cams);
}

/** The skin outside the cams found so far, with small gaps closed. */
function freeSkin(cv: OpenCv, { skin }: WindowMaps, taken: readonly CamCandidate[]): Uint8Array {
  const free = Uint8Array.from(skin);
  for (const { box } of taken) {
    const [x0, y0, x1, y1] = pixelBox(box);
    for (let y = y0; y < y1; y++) free.fill(0, y * FRAME_WIDTH + x0, y * FRAME_WIDTH + Math.max(x0, x1));
  }
  return morph(cv, free, 'close', 11, 11);
}

const boxOf = ({ x, y, w, h }: Blob): Box => [
  x / FRAME_WIDTH,
  y / FRAME_HEIGHT,
  (x + w) / FRAME_WIDTH,
  (y + h) / FRAME_HEIGHT,
];

function hasFaceShape({ w, h, area }: Blob, { gs_min_face, gs_max_face }: AnalysisConfig): boolean {
  const ratio = w / Math.max(h, 1);
  return (
    area >= gs_min_face * FRAME_WIDTH * FRAME_HEIGHT &&
    area <= gs_max_face * FRAME_WIDTH * FRAME_HEIGHT &&
    ratio >= 0.4 &&
    ratio <= 2.2
  );
}

function activityOf({ activity }: WindowMaps, labels: Int32Array, { label, x, y, w, h, area }: Blob): number {
  const own = new Float32Array(area);
  let filled = 0;
  for (let row = y; row < y + h; row++) {
    for (let at = row * FRAME_WIDTH + x; at < row * FRAME_WIDTH + x + w; at++) {
      if (labels[at] === label) own[filled++] = activity[at];
    }
  }
  return pairwiseMeanF32(own);
}

const reachesBottom = ({ y, h }: Blob, { gs_edge_margin, gs_bottom_reach }: AnalysisConfig) =>
  y + h >= FRAME_HEIGHT * (1 - gs_edge_margin) || y + h >= FRAME_HEIGHT * gs_bottom_reach;

function standsAtEdge(blob: Blob, config: AnalysisConfig): boolean {
  const { gs_edge_margin: margin, gs_side_zone: zone } = config;
  const { x, w, cx } = blob;
  const bottom = reachesBottom(blob, config);
  const side = x <= FRAME_WIDTH * margin || x + w >= FRAME_WIDTH * (1 - margin);
  if (config.gs_any_edge) return bottom || side;
  return bottom && (side || cx <= FRAME_WIDTH * zone || cx >= FRAME_WIDTH * (1 - zone));
}

function camAround(blob: Blob, config: AnalysisConfig): CamCandidate[] {
  const { x, y, w, h, area } = blob;
  const aside = Math.trunc(w * config.gs_grow_x);
  const x0 = Math.max(0, x - aside);
  const x1 = Math.min(FRAME_WIDTH, x + w + aside);
  const y0 = Math.max(0, y - Math.trunc(h * ABOVE));
  const y1 = reachesBottom(blob, config) ? FRAME_HEIGHT : Math.min(FRAME_HEIGHT, y + Math.trunc(h * BELOW));
  const size = (x1 - x0) * (y1 - y0);
  if (size < config.gs_min_box_area * FRAME_WIDTH * FRAME_HEIGHT) return [];
  if (size > config.gs_max_box_area * FRAME_WIDTH * FRAME_HEIGHT) return [];
  const share = area / FRAME_PIXELS;
  const box: Box = [x0 / FRAME_WIDTH, y0 / FRAME_HEIGHT, x1 / FRAME_WIDTH, y1 / FRAME_HEIGHT];
  return [{ box, kind: 'greenscreen', score: 1 + share, detail: { face_area: share } }];
}

/** A box grown around a face that stays where it is, down to the frame's bottom. */
function camAroundFace(
  maps: WindowMaps,
  face: Box,
  outerFaces: readonly Box[][],
  taken: readonly CamCandidate[],
  config: AnalysisConfig,
): CamCandidate[] {
  const [x0, y0, x1, y1] = face;
  const [w, h] = [f32(x1 - x0), f32(y1 - y0)];
  const area = f32(w * h);
  const stays = outerFaces.every((faces) =>
    faces.some((other) => f32(iouSingle(face, true, other, true)) >= f32(config.gs_stable_iou)),
  );
  if (area < f32(config.gs_face_min_area) || !stays) return [];
  if (taken.some(({ box }) => iouSingle(face, true, box, false) >= 0.5)) return [];

  const [cx, cy] = [f32(f32(x0 + x1) / 2), f32(f32(y0 + y1) / 2)];
  const isLow = cy >= f32(1 - 2 * config.gs_edge_margin);
  const isAside = cx <= f32(config.gs_side_zone) || cx >= f32(1 - config.gs_side_zone);
  if (config.gs_any_edge ? !isLow && !isAside : !isLow || !isAside) return [];
  if (boxMean(maps.sums.activity, ...pixelBoxF32(face)) < config.gs_min_activity) return [];

  const aside = f32(w * f32(config.gs_grow_x));
  const left = Math.max(0, f32(x0 - aside));
  const right = Math.min(1, f32(x1 + aside));
  const top = Math.max(0, f32(y0 - f32(h * f32(ABOVE))));
  const size = (right - left) * (1 - top);
  if (size < config.gs_min_box_area || size > config.gs_max_box_area) return [];
  const detail = { face_area: area, face_grown: true };
  return [{ box: [left, top, right, 1], kind: 'greenscreen', score: 1 + area, detail }];
}
