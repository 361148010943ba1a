import type { BackdropOrder } from './backdrop-painter.ts';

/** As renders have it, at an eighth of the frame's size. */
const LOOK = 'blur(12px) saturate(1.25)';

const sharp = new OffscreenCanvas(1, 1).getContext('2d', { alpha: false });
const soft = new OffscreenCanvas(1, 1).getContext('2d');

addEventListener('message', ({ data: { frame, size, place } }: MessageEvent<BackdropOrder>) => {
  if (!sharp || !soft) return;
  // Setting a size also clears the canvas.
  for (const { canvas } of [sharp, soft]) Object.assign(canvas, size);
  const [x, y] = [(place.x * size.width) / 100, (place.y * size.height) / 100];
  sharp.drawImage(frame, x, y, (place.w * size.width) / 100, (place.h * size.height) / 100);
  frame.close();
  soft.filter = LOOK;
  soft.drawImage(sharp.canvas, 0, 0);
  soft.filter = 'none';
  // Towards the edges a blur fades into nothing. Laid over itself it is solid again, and has the same colours.
  for (let times = 0; times < 4; times += 1) soft.drawImage(soft.canvas, 0, 0);
  const painted = soft.canvas.transferToImageBitmap();
  postMessage(painted, { transfer: [painted] });
});
