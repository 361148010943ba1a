import './template-mark.css';
import type { CSSProperties } from 'react';
import type { Template } from '../../shared/templates/template.ts';
import { Icon } from '../widgets/icon.tsx';

/** A template's icon, or its aspect, in the colour that the user gave it. */
export function TemplateMark({ template }: { template: Pick<Template, 'color' | 'icon' | 'look'> }) {
  const { color, icon, look } = template;
  return (
    <span
      aria-hidden="true"
      className={color ? 'sv-template-mark coloured' : 'sv-template-mark'}
      style={color ? ({ '--own': color } as CSSProperties) : undefined}
    >
      {icon ? <Icon name={`ph-${icon}`} /> : look.aspect}
    </span>
  );
}
