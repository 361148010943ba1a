import { useEffect } from 'react';
import { useStore } from '../../../stores/store.ts';
import { useEngine } from '../engine.ts';

/** Whether a text or caption is typed in where it stands; that ends when it leaves the stage. */
export function useTyping(id: string): boolean {
  const { typing } = useEngine();
  useEffect(
    () => () => {
      if (typing.current() === id) typing.emit(null);
    },
    [typing, id],
  );
  return useStore(typing) === id;
}
