import type { TextItem } from '../../../../shared/project/text-item.ts';
import { useT } from '../../../words/use-t.ts';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields } from '../../controls/panel-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { textPanelMessages } from './text-panel-messages.ts';

/** The box behind words and their shadow, which texts and captions have alike. */
export type Backing = Pick<
  TextItem,
  | 'background'
  | 'backgroundColor'
  | 'backgroundOpacity'
  | 'backgroundPaddingX'
  | 'backgroundPaddingY'
  | 'backgroundRadius'
  | 'shadow'
  | 'shadowColor'
  | 'shadowOpacity'
  | 'shadowBlur'
  | 'shadowDistance'
  | 'shadowAngle'
>;

interface BackingProps {
  look: Backing;
  usual: Backing;
  /** What the sliders are called for assistive technology, where their label does not tell them from others. */
  names?: { background: string; shadow: string };
  onChange: (patch: Partial<Backing>, final: boolean) => void;
}

/** Each with its controls while it is on. */
export function BackgroundAndShadow({ look, usual, names, onChange }: BackingProps) {
  const t = useT();
  const control = controlsOf(look, usual, onChange);
  const length = (max: number) => ({ step: 0.5, min: 0, max });
  return (
    <>
      {control.toggle(
        'background',
        t(textPanelMessages.background),
        <>
          {control.colour('backgroundColor', t(editorMessages.backgroundColor))}
          {control.percent('backgroundOpacity', t(textPanelMessages.backgroundOpacity), {
            name: names?.background,
            step: 5,
          })}
          <Fields>
            {control.number('backgroundPaddingX', t(textPanelMessages.paddingX), 'px', length(40))}
            {control.number('backgroundPaddingY', t(textPanelMessages.paddingY), 'px', length(40))}
            {control.number('backgroundRadius', t(editorMessages.corners), 'px', length(60))}
          </Fields>
        </>,
      )}
      {control.toggle(
        'shadow',
        t(textPanelMessages.shadow),
        <>
          {control.colour('shadowColor', t(textPanelMessages.shadowColor))}
          {control.percent('shadowOpacity', t(textPanelMessages.shadowOpacity), { name: names?.shadow })}
          <Fields>
            {control.number('shadowBlur', t(editorMessages.blur), 'px', length(60))}
            {control.number('shadowDistance', t(textPanelMessages.distance), 'px', length(40))}
            {control.number('shadowAngle', t(textPanelMessages.angle), '°', { min: -180, max: 180 })}
          </Fields>
        </>,
      )}
    </>
  );
}
