import type { KeyboardEvent } from 'react';

/** Enter and Escape end the typing, and do nothing else on the way. */
export function doneOnKey(event: KeyboardEvent<HTMLElement>) {
  if (event.nativeEvent.isComposing || !(event.key === 'Escape' || (event.key === 'Enter' && !event.shiftKey))) return;
  event.preventDefault();
  event.stopPropagation();
  event.currentTarget.blur();
}
