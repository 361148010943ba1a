import { type RefCallback, useCallback, useState } from 'react';

/** Follows an element's width in pixels of the screen; 0 until it is known. */
export function useDeviceWidth(): [RefCallback<HTMLElement>, number] {
  const [width, setWidth] = useState(0);
  const measure = useCallback((element: HTMLElement | null) => {
    if (!element) return;
    const sizes = new ResizeObserver(([entry]) => {
      const [exact] = entry?.devicePixelContentBoxSize ?? [];
      setWidth(exact?.inlineSize ?? Math.round((entry?.contentRect.width ?? 0) * devicePixelRatio));
    });
    sizes.observe(element, { box: 'device-pixel-content-box' });
    return () => sizes.disconnect();
  }, []);
  return [measure, width];
}
