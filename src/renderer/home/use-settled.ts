import { useEffect, useRef, useState } from 'react';

const STILL_MS = 3000;

/** The value of this moment, but while the pointer moves over the element the one from before: nothing moves under it. */
export function useSettled<Value>(value: Value) {
  const [held, setHeld] = useState<{ value: Value } | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const release = () => setHeld(null);
  return {
    settled: held ? held.value : value,
    isHeld: held !== null,
    whileOver: {
      onPointerMove: () => {
        clearTimeout(timer.current);
        timer.current = setTimeout(release, STILL_MS);
        if (!held) setHeld({ value });
      },
      onPointerLeave: release,
    },
  };
}
