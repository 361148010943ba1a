import type { FocusEvent } from 'react';

/** For a pop-over whose controls Tab leaves: what it reaches next may lie behind it. */
export function closeWhenLeft({ currentTarget, relatedTarget }: FocusEvent<HTMLElement>) {
  if (relatedTarget && !currentTarget.contains(relatedTarget)) currentTarget.hidePopover();
}
