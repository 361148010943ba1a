import { useEffect } from 'react';
import { ctrlHeld } from '../../../widgets/held-keys.ts';
import { isNotch, wheelPixels } from '../../../widgets/wheel.ts';
import {
  gestureInput,
  nextZoomGesture,
  wheelZoom,
  type ZoomGesture,
  zoomNotches,
} from '../../../widgets/wheel-zoom.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { zoomFromWheel } from '../../controller/timeline-view.ts';
import { type LanesView, NAMES_PX } from '../layout/lanes-view.ts';

/**
 * The wheel scrolls the lanes sideways, with Shift up and down, and with Ctrl it zooms around the pointer. Over the
 * row names, Ctrl and the wheel change the height of a row. Smooth devices scroll both ways by themselves.
 */
export function useLanesWheel(view: LanesView, resizeRow: (row: string, notches: number) => void) {
  const editor = useEditor();
  useEffect(() => {
    let gesture: ZoomGesture | null = null;

    function turn(event: WheelEvent) {
      const scroller = view.scroller.current;
      if (!scroller) return;
      const hasCtrl = ctrlHeld(event);
      gesture = nextZoomGesture(gesture, gestureInput(event, hasCtrl));
      const name = (event.target as Element).closest<HTMLElement>('[data-row-name]');
      if (gesture.kind === 'scroll') {
        if (!name) scroll(event, scroller);
        return;
      }
      event.preventDefault();
      if (!event.ctrlKey && !event.metaKey) return;
      const amount = wheelZoom(event, hasCtrl);
      if (name) {
        resizeRow(name.dataset.rowName ?? '', zoomNotches(amount));
      } else {
        const at = event.clientX - scroller.getBoundingClientRect().left - NAMES_PX;
        view.zoomAround(zoomFromWheel(editor.now().zoom, amount), at);
      }
    }

    const element = view.scroller.current;
    element?.addEventListener('wheel', turn, { passive: false });
    return () => element?.removeEventListener('wheel', turn);
  }, [editor, view, resizeRow]);
}

function scroll(event: WheelEvent, scroller: HTMLElement) {
  const [x, y] = [event.deltaX, event.deltaY].map((delta) => wheelPixels(delta, event.deltaMode)) as [number, number];
  if (isNotch(event)) {
    event.preventDefault();
    if (event.shiftKey) scroller.scrollTop += y || x;
    else scroller.scrollLeft += y || x;
    return;
  }
  const fits = scroller.scrollHeight - scroller.clientHeight < 1;
  if (!event.shiftKey && !(Math.abs(y) > Math.abs(x) && fits)) return;
  event.preventDefault();
  scroller.scrollLeft += y || x;
}
