import type { RefCallback } from 'react';

/** Runs whenever some of the element comes into view. */
export const whenSeen =
  (run: () => void): RefCallback<Element> =>
  (element) => {
    if (!element) return;
    const observer = new IntersectionObserver((entries) => {
      if (entries.at(-1)?.isIntersecting) run();
    });
    observer.observe(element);
    return () => observer.disconnect();
  };
