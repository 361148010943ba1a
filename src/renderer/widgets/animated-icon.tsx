import './animated-icon-element.ts';
import { createElement } from 'react';

interface AnimatedIconProps {
  icon: object;
  size: number;
  colors: string;
  /** The enclosing element whose hover plays it. */
  hoverTarget: string;
}

export const AnimatedIcon = ({ icon, size, colors, hoverTarget }: AnimatedIconProps) =>
  createElement('sv-animated-icon', {
    icon,
    trigger: 'hover',
    target: hoverTarget,
    colors,
    'aria-hidden': true,
    style: { display: 'block', width: size, height: size },
  });
