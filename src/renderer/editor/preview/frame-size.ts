import { createContext, type RefCallback, useCallback, useContext, useState } from 'react';
import type { Size } from '../../../shared/render/framing.ts';

/** How large the frame is drawn, in pixels of the page; nothing until it is measured. */
export const FrameSize = createContext<Size>({ width: 0, height: 0 });
export const useFrameSize = () => useContext(FrameSize);

/** Follows the size of an element. */
export function useMeasured(): [RefCallback<HTMLElement>, Size] {
  const [size, setSize] = useState<Size>({ width: 0, height: 0 });
  const measure = useCallback((element: HTMLElement | null) => {
    if (!element) return;
    const sizes = new ResizeObserver(() => setSize({ width: element.offsetWidth, height: element.offsetHeight }));
    sizes.observe(element);
    return () => sizes.disconnect();
  }, []);
  return [measure, size];
}
