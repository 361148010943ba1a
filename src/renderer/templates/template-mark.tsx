/*
 * Renders the small mark that stands for a template in lists, hidden from screen readers since it
 * is only decoration beside a name.
 */
import './template-mark.css';
import type { CSSProperties } from 'react';
import type { Aspect } from '../../shared/project/settings.ts';
import type { TemplateBadge } from '../../shared/templates/badge.ts';
import { Icon } from '../widgets/icon.tsx';

interface TemplateMarkProps {
  badge: Pick<TemplateBadge, 'color' | 'icon'>;
  aspect: Aspect;
}

/** A template's icon, or its aspect, in the colour that the user gave it. */
export function TemplateMark({ badge: { color, icon }, aspect }: TemplateMarkProps) {
  // The class and the --own variable depend on the same test, so an empty colour leaves out both.
  return (
    <span
      aria-hidden="true"
      className={color ? 'sv-template-mark coloured' : 'sv-template-mark'}
      style={color ? ({ '--own': color } as CSSProperties) : undefined}
    >
      {icon ? <Icon name={`ph-${icon}`} /> : aspect}
    </span>
  );
}
