/*
 * Draws a scrollbar for the timeline that also zooms, and turns presses, drags and wheel turns on
 * it into scrolling or zooming of the lanes. The thumb is derived in each rendering from the
 * scroller's position, the widths of the view and the bar, and the editor's zoom. The handlers
 * don't move the thumb themselves: they change the scroller or call the view, and the scroll,
 * resize or new zoom that follows brings new measures and so a new thumb.
 */
import './zoom-bar.css';
import { type PointerEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { keyboard } from '../../frame/keyboard.ts';
import { ctrlHeld } from '../../widgets/held-keys.ts';
import { wheelPixels } from '../../widgets/wheel.ts';
import { wheelZoom } from '../../widgets/wheel-zoom.ts';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';
import { axisSeconds, zoomFromWheel } from '../controller/timeline-view.ts';
import { followPointer } from './gestures/follow-pointer.ts';
import { type LanesView, NAMES_PX } from './layout/lanes-view.ts';
import { dragBarEnd, zoomBarThumb, zoomBarView } from './layout/zoom-bar-view.ts';
import { timelineMessages } from './timeline-messages.ts';

/** Stands for the whole timeline; its thumb is the part on screen, whose ends zoom. */
export function ZoomBar({ view }: { view: LanesView }) {
  const t = useT();
  const editor = useEditor();
  const zoom = useEditorState((state) => state.zoom);
  const span = useEditorState(({ project }) => (project ? axisSeconds(project) : 0));
  const bar = useRef<HTMLDivElement>(null);
  const [isDragged, setIsDragged] = useState(false);
  const { scrollLeft, width, barWidth } = useMeasures(view, bar, zoom);
  const shown = zoomBarView(scrollLeft, width, zoom, span);
  const thumb = zoomBarThumb(shown, barWidth);
  // Seconds that lie outside the view. With a span of 100 and 20 to 45 shown it is 75, and the bar
  // reports 20 / 75, rounded to 27. When everything is in view the value is 0, which also avoids a
  // division by zero.
  const hidden = span - (shown.to - shown.from);

  useEffect(() => {
    const element = bar.current;
    function turn(event: WheelEvent) {
      const scroller = view.scroller.current;
      event.preventDefault();
      if (!scroller) return;
      if (event.ctrlKey || event.metaKey) {
        // The zoom is read at the time of the event, so the listener needn't be attached anew for
        // each zoom. The middle of the view is the fixed point, since the pointer is over the bar
        // and not over a place in the lanes.
        view.zoomAround(zoomFromWheel(editor.now().zoom, wheelZoom(event, ctrlHeld(event))), view.width() / 2);
      } else {
        // A plain wheel has a deltaX of 0, so its vertical turn scrolls sideways.
        scroller.scrollLeft += wheelPixels(event.deltaX || event.deltaY, event.deltaMode);
      }
    }
    // Attached by hand because React listens for the wheel passively, where preventDefault has no
    // effect.
    element?.addEventListener('wheel', turn, { passive: false });
    return () => element?.removeEventListener('wheel', turn);
  }, [editor, view]);

  /** Begins a drag; the travel is in pixels of the bar. */
  const drag = (event: PointerEvent<HTMLElement>, move: (travel: number) => void) => {
    // The ends lie in the thumb and the thumb in the bar. Without this, pulling an end would also
    // drag the thumb and centre the view on the press.
    event.stopPropagation();
    if (event.button !== 0) return;
    const from = event.clientX;
    setIsDragged(true);
    followPointer(
      event.currentTarget,
      event.nativeEvent,
      ({ clientX }) => move(clientX - from),
      () => setIsDragged(false),
    );
  };
  const dragThumb = (event: PointerEvent<HTMLElement>) => {
    const scroller = view.scroller.current;
    if (!scroller) return;
    const from = scroller.scrollLeft;
    drag(event, (travel) => {
      // Bar pixels become a share of the span, then seconds, then lane pixels: 50 of 500 px, with
      // a span of 100 s at zoom 20, scroll by 200 px. Counting from the position at the press
      // keeps rounding from adding up.
      scroller.scrollLeft = from + (travel / barWidth) * span * zoom;
    });
  };
  const dragEnd = (end: 'start' | 'end') => (event: PointerEvent<HTMLElement>) =>
    drag(event, (travel) => {
      // The travel counts from the press, and `shown` is likewise the range at the press, although
      // the bar renders again during the drag.
      const range = dragBarEnd(shown, end, travel, barWidth, width);
      view.showRange(range.from, range.to, end === 'start' ? 'end' : 'start');
    });
  const centreOn = (event: PointerEvent<HTMLElement>) => {
    const scroller = view.scroller.current;
    if (!scroller || event.button !== 0) return;
    // A press at 125 of 500 px with a span of 100 s means 25 s; at zoom 20 and a width of 800 that
    // scrolls to 500 - 400 = 100.
    const time = ((event.clientX - event.currentTarget.getBoundingClientRect().left) / barWidth) * span;
    scroller.scrollLeft = time * zoom - width / 2;
  };

  return (
    <div
      ref={bar}
      className={isDragged ? 'sv-zoom-bar sv-dragged' : 'sv-zoom-bar'}
      style={{ marginLeft: NAMES_PX }}
      role="scrollbar"
      aria-orientation="horizontal"
      aria-label={t(timelineMessages.zoomBar)}
      aria-controls="timeline-lanes"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={hidden > 0 ? Math.round((shown.from / hidden) * 100) : 0}
      tabIndex={-1}
      onPointerDown={centreOn}
      onDoubleClick={() => view.fit()}
    >
      <div className="sv-in-view" style={{ left: thumb.left, width: thumb.width }} onPointerDown={dragThumb}>
        <i onPointerDown={dragEnd('start')} />
        <i onPointerDown={dragEnd('end')} />
      </div>
      <p className="sv-tip" aria-hidden="true">
        {t(timelineMessages.zoomBarHint)}
        <br />
        {t(timelineMessages.zoomBarWheel, { keyboard })}
      </p>
    </div>
  );
}

/** Measured with every scroll, before it is painted, so that the thumb never trails the lanes. */
function useMeasures(view: LanesView, bar: { current: HTMLElement | null }, zoom: number) {
  const [measures, setMeasures] = useState({ scrollLeft: 0, width: 0, barWidth: 0 });
  const measure = useRef(() => {
    const next = {
      scrollLeft: view.scroller.current?.scrollLeft ?? 0,
      width: view.width(),
      barWidth: bar.current?.clientWidth ?? 0,
    };
    // Handing back the old object lets React skip the rendering when nothing has changed.
    setMeasures((old) =>
      old.scrollLeft === next.scrollLeft && old.width === next.width && old.barWidth === next.barWidth ? old : next,
    );
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the zoom moves the lanes.
  useLayoutEffect(() => measure.current(), [zoom]);
  useLayoutEffect(() => {
    const scroller = view.scroller.current;
    // Either width can change without a scroll event, so both elements are watched.
    const sizes = new ResizeObserver(measure.current);
    if (scroller) sizes.observe(scroller);
    if (bar.current) sizes.observe(bar.current);
    const onScroll = measure.current;
    scroller?.addEventListener('scroll', onScroll);
    return () => {
      sizes.disconnect();
      scroller?.removeEventListener('scroll', onScroll);
    };
  }, [view, bar]);
  return measures;
}
