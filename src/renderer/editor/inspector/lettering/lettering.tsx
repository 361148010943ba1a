import {
  BUILT_IN_TEXT_LOOKS,
  DEFAULT_TEXT_LOOK,
  type TextLook,
  textLookFromCaption,
  textStyleOf,
} from '../../../../shared/looks/text-look.ts';
import { TEXT_ALIGNS, type TextItem } from '../../../../shared/project/text-item.ts';
import { useFontFamilies } from '../../../text/fonts/user-fonts.ts';
import { Dropdown } from '../../../widgets/dropdown.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import type { controlsOf } from '../../controls/controls-of.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { useCaptionStyles } from './caption-styles.ts';
import { FontRow } from './font-row.tsx';
import { builtInOf, DEFAULT_CAPTION_STYLE, styleEntries } from './style-entries.ts';
import { textPanelMessages } from './text-panel-messages.ts';

/** How the letters of a text look, as a whole style or one thing at a time. */
export function Lettering({ text, control }: { text: TextItem; control: ReturnType<typeof controlsOf<TextItem>> }) {
  const t = useT();
  const { onText } = useEditor();
  const saved = useCaptionStyles()?.styles ?? [];
  const shown = textStyleOf(text, saved);

  function lookOf(style: string): TextLook | undefined {
    if (style === DEFAULT_CAPTION_STYLE) return DEFAULT_TEXT_LOOK;
    const builtIn = builtInOf(style);
    if (builtIn) return BUILT_IN_TEXT_LOOKS[builtIn];
    const own = saved.find(({ id }) => id === style);
    return own && textLookFromCaption(own.look);
  }
  const known = useFontFamilies();
  const families = known.includes(text.font) ? known : [text.font, ...known];
  const weights = [
    [700, textPanelMessages.bold],
    [800, textPanelMessages.extra],
    [900, textPanelMessages.black],
  ] as const;
  return (
    <PanelSection title={t(textPanelMessages.style)}>
      <div className="sv-control">
        <Dropdown
          label={t(textPanelMessages.textStyle)}
          placeholder={t(textPanelMessages.custom)}
          options={styleEntries(t, saved)}
          value={shown}
          onChange={(style) => {
            const look = style === shown ? undefined : lookOf(style);
            if (look) onText(look, true);
          }}
        />
      </div>
      <FontRow
        placeholder="Inter"
        options={families.map((family) => ({ value: family, label: family }))}
        value={text.font}
        onPick={(font) => onText({ font }, true)}
      />
      {control.colour('color', t(textPanelMessages.textColor))}
      <ChoiceRow
        name={t(textPanelMessages.weight)}
        options={weights.map(([value, name]) => ({ value, label: t(name) }))}
        value={text.weight}
        onChange={(weight) => onText({ weight }, true)}
      />
      <ChoiceRow
        name={t(textPanelMessages.alignment)}
        options={TEXT_ALIGNS.map((align) => ({ value: align, label: t(editorMessages[align]) }))}
        value={text.align}
        onChange={(align) => onText({ align }, true)}
      />
      <Fields>
        {control.number('letterSpacing', t(textPanelMessages.tracking), 'px', {
          step: 0.05,
          min: -10,
          max: 20,
          decimals: 1,
        })}
        {control.number('lineHeight', t(textPanelMessages.lineHeight), '×', {
          step: 0.01,
          min: 0.7,
          max: 2,
          decimals: 2,
        })}
      </Fields>
      {control.toggle('caps', t(textPanelMessages.capitals))}
    </PanelSection>
  );
}
