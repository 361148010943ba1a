import { useEffect, useEffectEvent } from 'react';
import { keyOf } from '../../shared/settings/key-of.ts';

export const isUndoKey = (event: KeyboardEvent) => keyOf(event) === 'Ctrl+Z';

const KEEPS_ITS_OWN = 'input:not([type="checkbox"], [type="range"]), textarea, [contenteditable], dialog';

/** Has Ctrl+Z take back what was just done, for as long as there is something to take back. */
export function useUndoKey(undo: (() => void) | undefined) {
  const canUndo = undo !== undefined;
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (!isUndoKey(event) || (event.target instanceof Element && event.target.closest(KEEPS_ITS_OWN))) return;
    event.preventDefault();
    undo?.();
  });
  useEffect(() => {
    if (!canUndo) return;
    addEventListener('keydown', press);
    return () => removeEventListener('keydown', press);
  }, [canUndo]);
}
