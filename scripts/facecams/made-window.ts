import { FRAME_HEIGHT, FRAME_WIDTH, type PixelBox } from '../../src/main/facecams/process/frames/frame.ts';
import type { CamFilm } from './people.ts';
import { copyPixel, type Dice } from './pictures.ts';
import type { Scene } from './scenes.ts';

/** The frames of a window, and where its cam is. */
export interface MadeWindow {
  readonly frames: readonly Uint8Array[];
  readonly cam: PixelBox | null;
  /** Clear of all edges of the frame. */
  readonly floats: boolean;
}

const FRAMES = 24;
const SHARE_WITHOUT = 0.2;
const SHARE_AT_EDGE = 0.4;

export function makeWindow(
  scenes: readonly ((dice: Dice) => Scene)[],
  people: readonly CamFilm[],
  dice: Dice,
): MadeWindow {
  const scene = dice.oneOf(scenes)(dice);
  const film = dice.oneOf(people);
  const first = dice.between(0, film.length - FRAMES - 1);
  const kind = dice.next();
  const floats = kind >= SHARE_WITHOUT + SHARE_AT_EDGE;
  const cam = kind < SHARE_WITHOUT ? null : placeCam(floats, dice);
  const border = dice.chance(0.5) ? dice.between(1, 4) : 0;
  const colour = [dice.between(0, 255), dice.between(0, 255), dice.between(0, 255)];
  // Without a cam there is something else that looks like one.
  const decoys = cam && dice.chance(0.5) ? [] : Array.from({ length: dice.between(1, 4) }, () => makeDecoy(dice));
  const frames = Array.from({ length: FRAMES }, (_, frame) => {
    const data = scene(frame);
    const source = Uint8Array.from(data);
    for (const decoy of decoys) drawDecoy(data, source, decoy);
    if (cam) drawCam(data, cam, film[first + frame], border, colour);
    return data;
  });
  return { frames, cam, floats };
}

/** At an edge or in a corner, or else anywhere, more often close to the edges than far from them. */
function placeCam(floats: boolean, dice: Dice): PixelBox {
  const w = dice.between(160, 380);
  const h = Math.round(w / (1.15 + dice.next() * 0.6));
  const along = (size: number, frame: number, gap: number) => {
    const near = dice.between(gap, Math.min(130, frame - size - gap));
    if (dice.chance(0.4)) return dice.between(gap, frame - size - gap);
    return dice.chance(0.5) ? near : frame - size - near;
  };
  let x = along(w, FRAME_WIDTH, 22);
  let y = along(h, FRAME_HEIGHT, 13);
  if (!floats) {
    const sides = dice.between(0, 2);
    if (sides !== 0) x = dice.oneOf([0, FRAME_WIDTH - w]);
    if (sides !== 1) y = dice.oneOf([0, FRAME_HEIGHT - h]);
  }
  return [x, y, x + w, y + h];
}

/** A still box, or a frame around something that moves without being a cam. */
interface Decoy {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  readonly colour: readonly number[];
  readonly filled: boolean;
  readonly from: readonly [number, number];
}

function makeDecoy(dice: Dice): Decoy {
  const w = dice.between(60, 300);
  const h = dice.between(20, 200);
  return {
    ...{ w, h, x: dice.between(0, FRAME_WIDTH - w), y: dice.between(0, FRAME_HEIGHT - h) },
    colour: [dice.between(0, 255), dice.between(0, 255), dice.between(0, 255)],
    filled: dice.chance(0.5),
    from: [dice.between(0, 500), dice.between(0, 300)],
  };
}

function drawDecoy(data: Uint8Array, source: Uint8Array, { x, y, w, h, colour, filled, from }: Decoy) {
  for (let row = 0; row < h; row++) {
    for (let column = 0; column < w; column++) {
      const at = 3 * ((y + row) * FRAME_WIDTH + x + column);
      if (filled || column < 2 || row < 2 || column >= w - 2 || row >= h - 2) {
        data.set(colour, at);
        continue;
      }
      const other = 3 * (((from[1] + row) % FRAME_HEIGHT) * FRAME_WIDTH + ((from[0] + column) % FRAME_WIDTH));
      data[at] = source[other];
      data[at + 1] = source[other + 1];
      data[at + 2] = source[other + 2];
    }
  }
}

function drawCam(
  data: Uint8Array,
  [x0, y0, x1, y1]: PixelBox,
  picture: CamFilm[number],
  border: number,
  colour: readonly number[],
) {
  const [w, h] = [x1 - x0, y1 - y0];
  const scale = Math.max(w / picture.w, h / picture.h);
  const [left, top] = [(picture.w - w / scale) / 2, (picture.h - h / scale) / 2];
  for (let row = 0; row < h; row++) {
    for (let column = 0; column < w; column++) {
      const at = 3 * ((y0 + row) * FRAME_WIDTH + x0 + column);
      const isBorder = column < border || row < border || column >= w - border || row >= h - border;
      if (isBorder) data.set(colour, at);
      else copyPixel(picture, left + column / scale, top + row / scale, data, at);
    }
  }
}
