import { useRef } from 'react';
import { TEXT_DEFAULTS } from '../../../../shared/project/item-defaults.ts';
import { noteText } from '../../../../shared/project/note.ts';
import type { TextItem } from '../../../../shared/project/text-item.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { controlsOf } from '../../controls/controls-of.tsx';
import { Fields, PanelSection } from '../../controls/panel-section.tsx';
import { SwitchRow } from '../../controls/switch-row.tsx';
import { TimingSection } from '../../controls/timing-section.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { PlaceControls } from '../graphics/place-controls.tsx';
import { BackgroundAndShadow } from './background-and-shadow.tsx';
import { Lettering } from './lettering.tsx';
import { textPanelMessages } from './text-panel-messages.ts';
import { useTypedWords } from './use-typed-words.ts';

/** A text on the picture. */
export function TextPanel({ text }: { text: TextItem }) {
  const t = useT();
  const { onText } = useEditor();
  const isDesigning = useEditorState(({ design }) => design !== null);
  const showsNote = useEditorState(({ project }) => noteText(project?.texts ?? [])?.id === text.id);
  const [typed, setTyped] = useTypedWords(text.text);
  const entered = useRef(text.text);
  const control = controlsOf<TextItem>(text, TEXT_DEFAULTS, (patch, final) => onText(wholeLines(patch), final));
  return (
    <>
      <PanelSection title={t(textPanelMessages.text)}>
        <textarea
          className="sv-field sv-words"
          rows={2}
          dir="auto"
          aria-label={t(textPanelMessages.text)}
          value={typed}
          onFocus={() => {
            entered.current = text.text;
          }}
          onChange={({ target }) => {
            setTyped(target.value);
            onText({ text: target.value }, false);
          }}
          onKeyDown={({ key, nativeEvent, currentTarget }) => {
            if (key === 'Escape' && !nativeEvent.isComposing) currentTarget.blur();
          }}
          // Without words it could be neither seen nor found again.
          onBlur={() => onText({ text: typed.trim() === '' ? entered.current : typed }, true)}
        />
        {isDesigning && (
          <SwitchRow
            label={t(textPanelMessages.fillWithNote)}
            isOn={showsNote}
            onChange={(fillsWithNote) => onText({ fillsWithNote, keepsOwnWords: !fillsWithNote }, true)}
          />
        )}
      </PanelSection>

      <PanelSection title={t(editorMessages.transform)}>
        <PlaceControls place={text} usual={TEXT_DEFAULTS} onChange={onText} />
        <Fields>
          {control.number('size', t(editorMessages.size), 'px', { step: 0.25, min: 4, max: 200 })}
          {control.number('w', t(textPanelMessages.width), '%', { step: 0.25, min: 5 })}
        </Fields>
      </PanelSection>

      <Lettering text={text} control={control} />

      <PanelSection title={t(textPanelMessages.readability)}>
        {control.toggle(
          'stroke',
          t(textPanelMessages.stroke),
          <>
            {control.number('strokeWidth', t(textPanelMessages.strokeWidth), 'px', {
              step: 0.05,
              min: 0,
              max: 12,
              decimals: 1,
            })}
            {control.colour('strokeColor', t(textPanelMessages.strokeColor))}
          </>,
        )}
        <BackgroundAndShadow look={text} usual={TEXT_DEFAULTS} onChange={onText} />
        {control.toggle('glow', t(textPanelMessages.glow))}
        {control.toggle('pop', t(textPanelMessages.popIn))}
        <Fields>
          {control.number('maxLines', t(textPanelMessages.maxLines), '', { step: 0.1, min: 1, max: 8 })}
          {control.number('minSize', t(textPanelMessages.minimumSize), 'px', { step: 0.25, min: 4, max: 200 })}
        </Fields>
        {control.percent('opacity', t(editorMessages.opacity), { min: 10, step: 5 })}
      </PanelSection>

      <TimingSection item={text} decimals={1} />
    </>
  );
}

const wholeLines = (patch: Partial<TextItem>): Partial<TextItem> =>
  patch.maxLines === undefined ? patch : { ...patch, maxLines: Math.round(patch.maxLines) };
