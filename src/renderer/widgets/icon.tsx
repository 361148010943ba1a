import './icon.css';
import { useLayoutEffect, useRef } from 'react';
import { reducedMotion, springEasing } from '../themes/reduced-motion.ts';
import { drawnIcon } from './icon-names.ts';

/** By the name asked for, not the one drawn. */
const GESTURES: Readonly<Record<string, string>> = { 'i-plus': 'quarter', 'q-plus': 'quarter' };

function arrive(icon: Element | null) {
  if (!icon || reducedMotion()) return;
  icon.animate(
    [
      { opacity: 0, scale: 0.6, rotate: '-20deg' },
      { opacity: 1, scale: 1, rotate: '0deg' },
    ],
    {
      duration: 340,
      easing: springEasing(),
    },
  );
}

/** An icon of the sprite, as tall as the text beside it. When its name changes, the new drawing turns into place. */
export function Icon({ name, className = 'ic' }: { name: string; className?: string }) {
  const icon = useRef<SVGSVGElement>(null);
  const shown = useRef(name);
  useLayoutEffect(() => {
    if (shown.current === name) return;
    shown.current = name;
    arrive(icon.current);
  }, [name]);
  return (
    <svg ref={icon} className={className} aria-hidden="true" data-gesture={GESTURES[name]}>
      <use href={`#${drawnIcon(name)}`} />
    </svg>
  );
}
