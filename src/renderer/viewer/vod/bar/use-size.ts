import { useCallback, useState } from 'react';

const UNKNOWN = { width: 0, height: 0 };

/** An element's size in pixels as it changes, 0 until it is measured; the function goes into its `ref`. */
export function useSize(): [(element: Element | null) => (() => void) | undefined, typeof UNKNOWN] {
  const [size, setSize] = useState(UNKNOWN);
  const watch = useCallback((element: Element | null) => {
    if (!element) return undefined;
    const observer = new ResizeObserver(([entry]) => setSize(entry?.contentRect ?? UNKNOWN));
    observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return [watch, size];
}
