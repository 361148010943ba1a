/** Whether the system asks for less motion; asked at each use, since the user may change it at any time. */
export const reducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

let spring: string | undefined;

/** The stylesheet's spring curve, for motion that runs in script. */
export function springEasing(): string {
  spring ??= getComputedStyle(document.documentElement).getPropertyValue('--ease-spring').trim();
  return spring || 'ease-out';
}
