import type { Painting, PaintOrder } from './frame-painter.ts';

/** As renders have it, at an eighth of the frame's size. */
const BACKDROP = 'blur(12px) saturate(1.25)';

const sharp = new OffscreenCanvas(1, 1).getContext('2d', { alpha: false });
const soft = new OffscreenCanvas(1, 1).getContext('2d');

addEventListener('message', ({ data: { frame, paintings } }: MessageEvent<PaintOrder>) => {
  let painted: ImageBitmap[] = [];
  try {
    painted = paintings.map((painting) => paint(frame, painting)).filter((bitmap) => bitmap !== undefined);
  } finally {
    frame.close();
    // Also when painting failed: the next answer would go to whoever waits for this one.
    postMessage(painted, { transfer: painted });
  }
});

function paint(frame: VideoFrame, { width, height, place, isBackdrop }: Painting): ImageBitmap | undefined {
  if (!sharp) return;
  // Setting a size also clears the canvas.
  Object.assign(sharp.canvas, { width, height });
  const [x, y] = [(place.x * width) / 100, (place.y * height) / 100];
  sharp.drawImage(frame, x, y, (place.w * width) / 100, (place.h * height) / 100);
  return (isBackdrop ? softened(sharp.canvas) : sharp.canvas).transferToImageBitmap();
}

function softened(picture: OffscreenCanvas): OffscreenCanvas {
  if (!soft) return picture;
  const { canvas } = soft;
  Object.assign(canvas, { width: picture.width, height: picture.height });
  soft.filter = BACKDROP;
  soft.drawImage(picture, 0, 0);
  soft.filter = 'none';
  // Towards the edges a blur fades into nothing. Laid over itself it is solid again, and has the same colours.
  for (let times = 0; times < 4; times += 1) soft.drawImage(canvas, 0, 0);
  return canvas;
}
