import { type ReactNode, useState } from 'react';
import { whenSeen } from './when-seen.ts';

/**
 * The first of a long list, to be drawn with the end after them: as many more follow each time the end comes into view.
 */
export function useInSteps<Item>(items: readonly Item[], step: number): { shown: readonly Item[]; end: ReactNode } {
  const [drawn, setDrawn] = useState(step);
  return {
    shown: items.slice(0, drawn),
    end: items.length > drawn && <span key={drawn} ref={whenSeen(() => setDrawn(drawn + step))} />,
  };
}
