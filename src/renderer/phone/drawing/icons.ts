import type { Context, OverlayPaint } from './paint.ts';
import { type OverlayShadow, shadow } from './text-style.ts';

/** The drawings of all apps, by the address under which a painter imports each. */
const FILES = import.meta.glob<string>('../*/icons/*.svg', { eager: true, query: '?url', import: 'default' });

const images = new Map<string, HTMLImageElement>();
const tints = new Map<string, CanvasImageSource>();

/** Settles once every drawing is there or has failed; a missing one is left out of the screens. */
export async function loadIcons() {
  await Promise.allSettled(
    Object.values(FILES).map(async (file) => {
      const image = new Image();
      image.src = file;
      await image.decode();
      images.set(file, image);
    }),
  );
}

function tintedIcon(file: string, color: string | undefined): CanvasImageSource | undefined {
  const image = images.get(file);
  if (!image || !color) return image;
  const key = `${file} ${color}`;
  const made = tints.get(key) ?? tint(image, color);
  tints.set(key, made);
  return made;
}

/** The picture in one colour, with its own soft edges. */
function tint(image: HTMLImageElement, color: string): CanvasImageSource {
  const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
  const ctx = canvas.getContext('2d');
  if (!ctx) return image;
  ctx.drawImage(image, 0, 0);
  ctx.globalCompositeOperation = 'source-in';
  ctx.fillStyle = color;
  ctx.fillRect(0, 0, canvas.width, canvas.height);
  return canvas;
}

interface IconOptions {
  color?: string;
  alpha?: number;
  shadow?: OverlayShadow;
}

/** Draws a square picture around its middle. */
export function icon({ ctx }: OverlayPaint, file: string, x: number, y: number, size: number, options?: IconOptions) {
  const picture = tintedIcon(file, options?.color);
  if (!picture) return;
  ctx.save();
  ctx.globalAlpha *= options?.alpha ?? 1;
  shadow(ctx, options?.shadow);
  ctx.drawImage(picture, x - size / 2, y - size / 2, size, size);
  ctx.restore();
}

const TONES = ['#5b6b7d', '#7d6a5b', '#5f7d66'];

/** Stands in for the picture of somebody whom the post doesn't tell about. */
export function personDot(ctx: Context, x: number, y: number, r: number, tone = 0) {
  ctx.save();
  ctx.beginPath();
  ctx.arc(x, y, r, 0, 2 * Math.PI);
  ctx.clip();
  ctx.fillStyle = TONES[tone % TONES.length] ?? '';
  ctx.fillRect(x - r, y - r, 2 * r, 2 * r);
  ctx.fillStyle = 'rgba(255,255,255,.55)';
  for (const [down, size] of [
    [-0.18, 0.36],
    [0.95, 0.68],
  ] as const) {
    ctx.beginPath();
    ctx.arc(x, y + down * r, size * r, 0, 2 * Math.PI);
    ctx.fill();
  }
  ctx.restore();
}
