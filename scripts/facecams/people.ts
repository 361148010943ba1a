import type { FaceDetector } from '../../src/main/facecams/process/faces/face.ts';
import { type Dice, type Picture, readPictures } from './pictures.ts';
import type { Material } from './training-material.ts';

/** What a webcam shows. */
export type CamFilm = readonly Picture[];

const W = 400;
const H = 300;
const FILM_FRAMES = 200;
const PORTRAIT_FRAMES = 40;

export async function readPeople(material: Material, detect: FaceDetector, dice: Dice): Promise<CamFilm[]> {
  const films = material.films.map((film) => readPictures(['-i', film], `fps=8,${filled(W, H)}`, W, H, FILM_FRAMES));
  const portraits: CamFilm[] = [];
  for (const picture of material.portraits) portraits.push(...(await portraitsIn(picture, detect, dice)));
  // A film shows more than a picture does.
  return [...films, ...films, ...portraits];
}

const filled = (w: number, h: number) => `scale=${w}:${h}:force_original_aspect_ratio=increase,crop=${w}:${h}`;
const whole = (w: number, h: number) => `scale=${w}:${h}:force_original_aspect_ratio=decrease,pad=${w}:${h}:(ow-iw)/2`;

/** Each face of a picture, cut out as a webcam would frame it. */
async function portraitsIn(file: string, detect: FaceDetector, dice: Dice): Promise<CamFilm[]> {
  const [small] = readPictures(['-i', file], whole(960, 540), 960, 540, 1);
  const [large] = readPictures(['-i', file], whole(2880, 1620), 2880, 1620, 1);
  const faces = await detect(small.data);
  return faces.flatMap(({ box: [x0, y0, x1, y1] }) => {
    const face = { x: ((x0 + x1) / 2) * large.w, y: ((y0 + y1) / 2) * large.h, size: (y1 - y0) * large.h };
    return [2.4, 3.4].map((room) => swaying(large, face, room, dice));
  });
}

/** The black bars beside a picture: one in a cam would look like the cam's end. */
function barOf({ w, h, data }: Picture): number {
  const middle = 3 * w * (h >> 1);
  let bar = 0;
  while (data[middle + 3 * bar] + data[middle + 3 * bar + 1] + data[middle + 3 * bar + 2] < 6) bar++;
  return bar;
}

/** The person moves a few pixels before a room that stays still. */
function swaying(
  picture: Picture,
  face: { readonly x: number; readonly y: number; readonly size: number },
  room: number,
  dice: Dice,
): CamFilm {
  const scale = (face.size * room) / H;
  const bar = barOf(picture) + 4;
  const left = Math.min(Math.max(face.x - (W * scale) / 2, bar), picture.w - bar - W * scale);
  const top = Math.min(Math.max(face.y - H * scale * 0.42, 0), picture.h - H * scale);
  const own = { x: (face.x - left) / scale, y: (face.y - top) / scale, size: face.size / scale };
  const begin = dice.next() * 6;
  const reach = 2 + dice.next() * 6;
  return Array.from({ length: PORTRAIT_FRAMES }, (_, frame) => {
    const dx = reach * Math.sin(begin + frame * 0.5);
    const dy = reach * 0.5 * Math.sin(begin + frame * 0.8);
    const data = new Uint8Array(3 * W * H);
    for (let y = 0, at = 0; y < H; y++) {
      for (let x = 0; x < W; x++, at += 3) {
        const along = bodyShare(x, y, own);
        const column = Math.min(picture.w - 1, Math.max(0, Math.round(left + (x - dx * along) * scale)));
        const row = Math.min(picture.h - 1, Math.max(0, Math.round(top + (y - dy * along) * scale)));
        const noise = dice.next() * 4 - 2;
        for (let colour = 0; colour < 3; colour++) {
          const value = picture.data[3 * (row * picture.w + column) + colour] + noise;
          data[at + colour] = Math.min(255, Math.max(0, value));
        }
      }
    }
    return { w: W, h: H, data };
  });
}

/** 1 on the head and the shoulders below it, 0 in the room, and in between at their edge. */
function bodyShare(x: number, y: number, face: { readonly x: number; readonly y: number; readonly size: number }) {
  const head = Math.hypot((x - face.x) / (0.75 * face.size), (y - face.y) / (0.95 * face.size));
  const away = y > face.y + 0.4 * face.size ? Math.min(head, Math.abs(x - face.x) / (1.3 * face.size)) : head;
  return away < 1 ? 1 : Math.max(0, (1.25 - away) * 4);
}
