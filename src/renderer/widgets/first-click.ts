import type { MouseEvent } from 'react';

/**
 * For what removes or adds something: a double click wants it once, and by its second click another row may have moved
 * under the pointer.
 */
export const onFirstClick =
  (run: () => unknown) =>
  ({ detail }: MouseEvent) => {
    if (detail < 2) run();
  };
