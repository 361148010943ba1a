import { clamp } from '../../../../shared/clamp.ts';
import { TIMELINE_ZOOM } from '../../controller/timeline-view.ts';

const MIN_THUMB_PX = 36;

/** The part of the timeline that is on screen, in seconds. */
interface BarView {
  from: number;
  to: number;
  /** What the whole bar stands for. */
  span: number;
}

export function zoomBarView(scrollLeft: number, width: number, zoom: number, span: number): BarView {
  if (zoom <= 0 || span <= 0) return { from: 0, to: Math.max(0, span), span };
  const from = clamp(scrollLeft / zoom, 0, span);
  return { from, to: Math.max(from, (scrollLeft + width) / zoom), span };
}

/** In pixels. A narrow thumb keeps its middle where the view's middle is. */
export function zoomBarThumb({ from, to, span }: BarView, barWidth: number): { left: number; width: number } {
  if (barWidth <= 0 || span <= 0) return { left: 0, width: barWidth };
  const width = Math.min(barWidth, Math.max(MIN_THUMB_PX, ((to - from) / span) * barWidth));
  const middle = ((from + to) / 2 / span) * barWidth;
  return { left: clamp(middle - width / 2, 0, barWidth - width), width };
}

/** The view after one end of the thumb was dragged; the other end stays, and the zoom stays within its limits. */
export function dragBarEnd(
  { from, to, span }: BarView,
  end: 'start' | 'end',
  travel: number,
  barWidth: number,
  width: number,
): { from: number; to: number } {
  const seconds = barWidth > 0 ? (travel / barWidth) * span : 0;
  const fewest = width / TIMELINE_ZOOM.most;
  const most = width / TIMELINE_ZOOM.least;
  if (end === 'start') return { from: Math.max(0, clamp(from + seconds, Math.max(0, to - most), to - fewest)), to };
  const latest = Math.max(from + fewest, Math.min(Math.max(span, to), from + most));
  return { from, to: clamp(to + seconds, from + fewest, latest) };
}
