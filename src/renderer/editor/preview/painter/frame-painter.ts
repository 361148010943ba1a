import type { Rect } from '../../../../shared/facecams/geometry.ts';
import { frameOf, onEachFrame, type Picture } from './picture-beside.ts';

/** What a canvas shows of a picture. */
export interface Painting {
  /** In pixels. */
  width: number;
  height: number;
  /** Where the whole picture lies, in percent of that. */
  place: Rect;
  /** Blurred, to fill the frame around the picture itself. */
  isBackdrop?: true;
}

export interface PaintOrder {
  frame: VideoFrame;
  paintings: readonly Painting[];
}

interface FramePainter {
  /** One painting for each canvas. */
  arrange(paintings: readonly Painting[]): void;
  /** Paints every frame of a picture. Answers how to stop. */
  follow(picture: Picture): () => void;
}

/** One worker for all painters: until another one has started, what has just come in would stand there empty. */
let worker: Worker | undefined;
/** It answers everyone, in the order in which it was asked. */
const waiting: ((painted: readonly ImageBitmap[]) => void)[] = [];

/** Stands by itself: written where the worker starts, it would keep the first picture for good. */
function handOut({ data }: MessageEvent<readonly ImageBitmap[]>) {
  waiting.shift()?.(data);
}

function paintBeside(order: PaintOrder): Promise<readonly ImageBitmap[]> {
  if (!worker) {
    worker = new Worker(new URL('./frame-painter.worker.ts', import.meta.url), { type: 'module' });
    worker.addEventListener('message', handOut);
  }
  worker.postMessage(order, [order.frame]);
  return new Promise((resolve) => waiting.push(resolve));
}

/**
 * Painting would take the page's own thread half of its time, and so has one of its own. Frames that come too quickly
 * are passed over, but never the last one.
 */
export function framePainter(canvases: () => readonly HTMLCanvasElement[]): FramePainter {
  let paintings: readonly Painting[] = [];
  let picture: Picture | undefined;
  let isBusy = false;
  let isLate = false;

  async function paint() {
    isLate = isBusy;
    const frame = isBusy || paintings.length === 0 ? undefined : picture && frameOf(picture);
    if (!frame) return;
    isBusy = true;
    const painted = await paintBeside({ frame, paintings });
    for (const [index, canvas] of canvases().entries()) {
      const bitmap = painted[index];
      if (bitmap) canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(bitmap);
    }
    isBusy = false;
    if (isLate) paint();
  }

  return {
    arrange: (wanted) => {
      paintings = wanted;
      paint();
    },
    follow: (followed) => {
      picture = followed;
      return onEachFrame(followed, paint);
    },
  };
}
