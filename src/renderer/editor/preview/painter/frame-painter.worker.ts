import type { Painting, PaintOrder } from './frame-painter.ts';

const pen = (alpha: boolean) => new OffscreenCanvas(1, 1).getContext('2d', { alpha });
const [sharp, soft, softer] = [pen(false), pen(true), pen(true)];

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
  if (isBackdrop) soften(sharp);
  return sharp.canvas.transferToImageBitmap();
}

/** As renders have it, at an eighth of the frame's size. Their quick blur has a sharper core than a browser's. */
function soften(picture: OffscreenCanvasRenderingContext2D) {
  if (!soft || !softer) return;
  blur(picture.canvas, 14, softer);
  blur(picture.canvas, 5, soft);
  softer.globalAlpha = 0.4;
  softer.drawImage(soft.canvas, 0, 0);
  picture.filter = 'saturate(1.25)';
  picture.drawImage(softer.canvas, 0, 0);
}

function blur(picture: OffscreenCanvas, radius: number, into: OffscreenCanvasRenderingContext2D) {
  Object.assign(into.canvas, { width: picture.width, height: picture.height });
  into.filter = `blur(${radius}px)`;
  into.drawImage(picture, 0, 0);
  into.filter = 'none';
  // Towards the edges a blur fades into nothing. Laid over itself it is solid again, and has the same colours.
  for (let times = 0; times < 4; times += 1) into.drawImage(into.canvas, 0, 0);
}
