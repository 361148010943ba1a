import type { Rect } from '../../../shared/facecams/geometry.ts';
import { isDrawable, onEachFrame, type Picture } from './picture-beside.ts';

/** How a backdrop is painted. */
export interface BackdropLayout {
  /** In pixels. */
  size: { width: number; height: number };
  /** Where the whole picture lies, in percent of that. */
  place: Rect;
}

export interface BackdropOrder extends BackdropLayout {
  frame: VideoFrame;
}

export interface BackdropPainter {
  arrange(layout: BackdropLayout): void;
  /** Paints every frame of a picture. Answers how to stop. */
  follow(picture: Picture): () => void;
  end(): void;
}

/**
 * Painting would take the page's own thread half of its time, and so has one of its own. Frames that come too quickly
 * are passed over, but never the last one.
 */
export function backdropPainter(canvas: HTMLCanvasElement): BackdropPainter {
  const worker = new Worker(new URL('./backdrop.worker.ts', import.meta.url), { type: 'module' });
  const shown = canvas.getContext('bitmaprenderer');
  let layout: BackdropLayout | undefined;
  let picture: Picture | undefined;
  let isBusy = false;
  let isLate = false;

  function paint() {
    isLate = isBusy;
    if (isBusy || !layout || !picture || !isDrawable(picture)) return;
    const frame = new VideoFrame(picture, { timestamp: 0 });
    isBusy = true;
    worker.postMessage({ ...layout, frame } satisfies BackdropOrder, [frame]);
  }

  worker.addEventListener('message', ({ data }: MessageEvent<ImageBitmap>) => {
    shown?.transferFromImageBitmap(data);
    isBusy = false;
    if (isLate) paint();
  });

  return {
    arrange: (wanted) => {
      layout = wanted;
      paint();
    },
    follow: (followed) => {
      picture = followed;
      return onEachFrame(followed, paint);
    },
    end: () => worker.terminate(),
  };
}
