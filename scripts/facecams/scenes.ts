import { FRAME_BYTES, FRAME_HEIGHT, FRAME_WIDTH } from '../../src/main/facecams/process/frames/frame.ts';
import { copyPixel, type Dice, readPictures } from './pictures.ts';
import type { Material } from './training-material.ts';

/** Draws the game of one frame; the frames of a window follow each other. */
export type Scene = (frame: number) => Uint8Array;

const PATTERN_FRAMES = 60;
const W = 1280;
const H = 720;

/** Each scene as it is, and softened: an edge between a soft game and a cam is all that there is to find. */
export function readScenes({ games, patterns }: Material): ((dice: Dice) => Scene)[] {
  const pictures = games.flatMap((file) =>
    ['null', 'gblur=sigma=5'].map((soft) => {
      const filters = `scale=${W}:${H}:force_original_aspect_ratio=increase,crop=${W}:${H},${soft}`;
      const [picture] = readPictures(['-i', file], filters, W, H, 1);
      return (dice: Dice): Scene => {
        const [x, y, dx, dy] = [dice.next() * 200, dice.next() * 120, dice.next() * 8 - 4, dice.next() * 4 - 2];
        const [zoom, grows] = [0.8 + dice.next() * 0.4, 1 + (dice.next() - 0.5) * 0.01];
        return (frame) => {
          const data = new Uint8Array(FRAME_BYTES);
          const scale = zoom * grows ** frame;
          for (let at = 0, row = 0; row < FRAME_HEIGHT; row++) {
            for (let column = 0; column < FRAME_WIDTH; column++, at += 3) {
              copyPixel(picture, x + dx * frame + column * scale, y + dy * frame + row * scale, data, at);
            }
          }
          return data;
        };
      };
    }),
  );
  const moving = patterns.flatMap((pattern) =>
    ['null', 'gblur=sigma=3'].map((soft) => {
      const filters = `${soft},scale=${FRAME_WIDTH}:${FRAME_HEIGHT}`;
      const frames = readPictures(['-f', 'lavfi', '-i', pattern], filters, FRAME_WIDTH, FRAME_HEIGHT, PATTERN_FRAMES);
      return (dice: Dice): Scene => {
        const first = dice.between(0, PATTERN_FRAMES - 25);
        return (frame) => Uint8Array.from(frames[first + frame].data);
      };
    }),
  );
  // As often as all the pictures together.
  const often = Math.ceil(pictures.length / moving.length);
  return [...pictures, ...Array.from({ length: often }, () => moving).flat()];
}
