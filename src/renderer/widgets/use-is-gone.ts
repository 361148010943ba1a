import { type RefObject, useEffect, useRef } from 'react';

/** Whether a component has left the screen, for what it began and ends only later. */
export function useIsGone(): Readonly<RefObject<boolean>> {
  const isGone = useRef(false);
  useEffect(
    () => () => {
      isGone.current = true;
    },
    [],
  );
  return isGone;
}
