import { clamp } from '../clamp.ts';
import type { Clip } from '../project/clip.ts';
import { type CropBox, croppedAspect } from '../project/crop.ts';
import type { Cam, CamPlace, FacecamBlock } from '../project/facecam.ts';
import { ASPECT_RATIO, type Aspect } from '../project/settings.ts';

/** Left and top edge, width and height, in percent of the frame. */
export interface Rect {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** What is cut off inside a cam's box, as a share of the picture's width: its border often shows there. */
const CAM_TRIM = 0.004;

/** How wide a free cam may be, in percent of the frame. */
export const FREE_CAM_WIDTH = { least: 5, most: 100 } as const;

/** Takes the border off the sides that are not the picture's own edges. */
export function camTrim([left, top, right, bottom]: Cam['box'], sourceAspect: number): CropBox {
  const down = CAM_TRIM * sourceAspect;
  return [
    left > 0.005 ? left + CAM_TRIM : left,
    top > 0.005 ? top + down : top,
    right < 0.995 ? right - CAM_TRIM : right,
    bottom < 0.995 ? bottom - down : bottom,
  ];
}

function boxAspect(box: Cam['box'], sourceAspect: number): number {
  return croppedAspect(sourceAspect, box);
}

/** The largest middle part of the cam that fills a cell without stretching. */
function coverCrop(box: Cam['box'], sourceAspect: number, cellAspect: number): CropBox {
  const [left, top, right, bottom] = camTrim(box, sourceAspect);
  const x = (left + right) / 2;
  const y = (top + bottom) / 2;
  let w = right - left;
  let h = bottom - top;
  if ((w / h) * sourceAspect > cellAspect) w = (h * cellAspect) / sourceAspect;
  else h = (w * sourceAspect) / cellAspect;
  return [x - w / 2, y - h / 2, x + w / 2, y + h / 2];
}

/** The cell of one of the cams that share the band across the top. */
function bandCell(index: number, count: number, band: number): Rect {
  const w = 100 / Math.max(1, count);
  return { x: w * index, y: 0, w, h: band };
}

/** Where a cam stands in the free layout: until it was moved, where the split layout shows it. */
export function camPlace(
  aspect: Aspect,
  block: Pick<FacecamBlock, 'cams' | 'band'>,
  index: number,
  sourceAspect: number,
): CamPlace {
  const cam = block.cams[index];
  if (cam?.place) return cam.place;
  const cell = bandCell(index, block.cams.length, block.band);
  const cellAspect = (ASPECT_RATIO[aspect] * cell.w) / cell.h;
  const camAspect = cam ? boxAspect(camTrim(cam.box, sourceAspect), sourceAspect) : cellAspect;
  return { x: cell.x + cell.w / 2, y: cell.h / 2, w: cell.w * Math.min(1, camAspect / cellAspect) };
}

function camRect(place: CamPlace, camAspect: number, aspect: Aspect): Rect {
  const h = (place.w * ASPECT_RATIO[aspect]) / camAspect;
  return { x: place.x - place.w / 2, y: place.y - h / 2, w: place.w, h };
}

export function clampPlace({ x, y, w }: CamPlace): CamPlace {
  return {
    x: clamp(x, 0, 100),
    y: clamp(y, 0, 100),
    w: clamp(w, FREE_CAM_WIDTH.least, FREE_CAM_WIDTH.most),
  };
}

/** Switching to the free layout leaves every cam where it shows now. */
export function freeLayout(aspect: Aspect, block: Pick<FacecamBlock, 'cams' | 'band'>, sourceAspect: number) {
  const cams = block.cams.map((cam, index) => ({ ...cam, place: camPlace(aspect, block, index, sourceAspect) }));
  return { layout: 'free' as const, cams };
}

export interface FacecamGeometry {
  /** Where each cam shows, and the part of the source that it shows. */
  cells: { rect: Rect; crop: CropBox }[];
  /** What is left of the frame for the game. */
  area: Rect;
  /** The game's picture; what reaches past the area is cut off. */
  picture: Rect;
}

/** The render and the preview both lay a frame with cams out by this. */
export function facecamGeometry(
  aspect: Aspect,
  block: Pick<FacecamBlock, 'cams' | 'band' | 'layout'>,
  clip: Pick<Clip, 'zoom' | 'x' | 'y' | 'crop'>,
  sourceAspect: number,
): FacecamGeometry {
  const frame = ASPECT_RATIO[aspect];
  const cells = block.cams.map((cam, index) => {
    if (block.layout === 'free') {
      const crop = camTrim(cam.box, sourceAspect);
      const place = camPlace(aspect, block, index, sourceAspect);
      return { crop, rect: camRect(place, boxAspect(crop, sourceAspect), aspect) };
    }
    const rect = bandCell(index, block.cams.length, block.band);
    return { rect, crop: coverCrop(cam.box, sourceAspect, (frame * rect.w) / rect.h) };
  });

  const band = block.layout === 'free' ? 0 : block.band;
  const area = { x: 0, y: band, w: 100, h: 100 - band };
  const areaAspect = (frame * 100) / area.h;
  const game = croppedAspect(sourceAspect, clip.crop);
  let w = area.w * clip.zoom;
  let h = area.h * clip.zoom;
  // The split layout fills the area and cuts the game; the others show the whole game inside it.
  if (game >= areaAspect === (block.layout === 'split')) w *= game / areaAspect;
  else h *= areaAspect / game;
  const picture = { x: (area.w * clip.x) / 100 - w / 2, y: area.y + (area.h * clip.y) / 100 - h / 2, w, h };
  return { cells, area, picture };
}
