import { type RefObject, useEffect, useRef } from 'react';
import { ctrlHeld } from '../../../widgets/held-keys.ts';
import {
  gestureInput,
  type LevelCarry,
  nextZoomGesture,
  wheelZoom,
  type ZoomGesture,
} from '../../../widgets/wheel-zoom.ts';
import { steppedZoom, type Zoom } from './zoom.ts';

/** Ctrl and the wheel, or a pinch, zoom the stage. Any other turn of the wheel scrolls it as usual. */
export function useWheelZoom(stage: RefObject<HTMLElement | null>, zoom: Zoom, onZoom: (zoom: Zoom) => void) {
  // Events come faster than the stage is drawn again.
  const latest = useRef({ zoom, onZoom });
  latest.current = { zoom, onZoom };
  useEffect(() => {
    let gesture: ZoomGesture | undefined;
    let carry: LevelCarry | undefined;
    const turn = (event: WheelEvent) => {
      const held = ctrlHeld(event);
      const next = nextZoomGesture(gesture, gestureInput(event, held));
      if (next.begun !== gesture?.begun) carry = undefined;
      gesture = next;
      if (gesture.kind === 'scroll') return;
      event.preventDefault();
      // On the whole screen the frame has only one size.
      if ((!event.ctrlKey && !event.metaKey) || document.fullscreenElement) return;
      const stepped = steppedZoom(latest.current.zoom, carry, wheelZoom(event, held));
      carry = stepped.carry;
      if (stepped.zoom === latest.current.zoom) return;
      latest.current.zoom = stepped.zoom;
      latest.current.onZoom(stepped.zoom);
    };
    const element = stage.current;
    element?.addEventListener('wheel', turn, { passive: false });
    return () => element?.removeEventListener('wheel', turn);
  }, [stage]);
}
