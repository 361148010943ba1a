import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { type Media, sourceAspect } from '../../../../shared/project/media.ts';
import { ctrlHeld } from '../../../widgets/held-keys.ts';
import { gestureInput, nextZoomGesture, wheelZoom, type ZoomGesture } from '../../../widgets/wheel-zoom.ts';
import type { Point } from './cam-boxes.ts';
import { type FrameZoom, facecamZoomFromWheel } from './frame-zoom.ts';

/** Around the frame when it fits, on both sides together. */
const MARGIN_PX = 32;

/** A point of the frame, and where in the window it is to be after the zoom. */
interface Anchor {
  of: Point;
  at: Point;
}

/** How large the frame shows in its view, which scrolls so that what one looks at stays there. */
export function useFrameZoom(view: RefObject<HTMLElement | null>, frame: RefObject<HTMLElement | null>, media: Media) {
  const [zoom, setZoom] = useState<FrameZoom>('fit');
  const latest = useRef(zoom);
  const anchor = useRef<Anchor>(null);

  function change(next: FrameZoom, to: Anchor) {
    if (next === latest.current) return;
    latest.current = next;
    // Until the frame is drawn anew, its first anchor is the one that was aimed at.
    anchor.current ??= to;
    setZoom(next);
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: the frame has its new size then
  useLayoutEffect(() => {
    const box = frame.current?.getBoundingClientRect();
    if (anchor.current && box) {
      const { of, at } = anchor.current;
      view.current?.scrollBy(box.left + of[0] * box.width - at[0], box.top + of[1] * box.height - at[1]);
    }
    anchor.current = null;
  }, [zoom]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: it reads everything else anew
  useEffect(() => {
    let gesture: ZoomGesture | undefined;
    const turn = (event: WheelEvent) => {
      const held = ctrlHeld(event);
      gesture = nextZoomGesture(gesture, gestureInput(event, held));
      if (gesture.kind === 'scroll' || !view.current || !frame.current) return;
      event.preventDefault();
      if (!event.ctrlKey && !event.metaKey) return;
      const next = facecamZoomFromWheel(latest.current, fitOf(view.current, media), wheelZoom(event, held));
      const at = [event.clientX, event.clientY] as const;
      change(next, { of: pointIn(frame.current, at), at });
    };
    const element = view.current;
    element?.addEventListener('wheel', turn, { passive: false });
    return () => element?.removeEventListener('wheel', turn);
  }, [view, frame, media]);

  return {
    zoom,
    /** Brings a point of the frame to the middle of the view, or leaves there what is there. */
    zoomOnto: (next: FrameZoom, point?: Point) => {
      if (!view.current || !frame.current) return;
      const { left, top, width, height } = view.current.getBoundingClientRect();
      const at = [left + width / 2, top + height / 2] as const;
      change(next, { of: point ?? pointIn(frame.current, at), at });
    },
  };
}

/** Where in an element a point of the window is, in shares of its size. */
export function pointIn(element: Element, [x, y]: Point): Point {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [clamp((x - left) / width, 0, 1), clamp((y - top) / height, 0, 1)];
}

function fitOf({ clientWidth, clientHeight }: HTMLElement, media: Media): number {
  const width = Math.min(clientWidth - MARGIN_PX, (clientHeight - MARGIN_PX) * sourceAspect(media));
  return (width / Math.max(1, media.width)) * 100;
}
