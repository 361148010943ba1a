import { ASPECTS } from '../../../../shared/project/settings.ts';
import { unlockGraphics, useGraphicsUnlocked } from '../../controller/graphics-lock.ts';
import { ColorPicker } from '../../../widgets/color-picker.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useProject } from '../../controller/editor-context.ts';
import { editorMessages } from '../../editor-messages.ts';
import { ChoiceRow } from '../controls/choice-row.tsx';
import { PanelSection } from '../controls/panel-section.tsx';
import { PercentRow } from '../controls/slider-row.tsx';
import { SwitchRow } from '../controls/switch-row.tsx';

/** What holds for the whole edit. */
export function ProjectSettings() {
  const t = useT();
  const { onSettings } = useEditor();
  const { settings } = useProject();
  const isUnlocked = useGraphicsUnlocked();
  return (
    <>
      <PanelSection title={t(editorMessages.project)}>
        <SwitchRow
          label={t(editorMessages.unlockGraphics)}
          isOn={isUnlocked}
          onChange={unlockGraphics}
          help={
            <button
              type="button"
              className="sv-help"
              aria-label={t(editorMessages.unlockGraphicsHelp)}
              title={t(editorMessages.unlockGraphicsHelp)}
            >
              <Icon name="ph-question" />
            </button>
          }
        />
        <ChoiceRow
          name={t(editorMessages.aspectRatio)}
          isNameShown
          options={ASPECTS.map((aspect) => ({ value: aspect, label: aspect }))}
          value={settings.aspect}
          onChange={(aspect) => onSettings({ aspect })}
        />
        <ChoiceRow
          name={t(editorMessages.videoFill)}
          isNameShown
          options={[
            { value: 'blur', label: t(editorMessages.blur) },
            { value: 'color', label: t(editorMessages.color) },
          ]}
          value={settings.fill}
          onChange={(fill) => onSettings({ fill })}
        />
        {settings.fill === 'color' && (
          <ColorPicker
            label={t(editorMessages.backgroundColor)}
            value={settings.fillColor}
            onChange={(fillColor, final) => onSettings({ fillColor }, final)}
          />
        )}
      </PanelSection>

      <PanelSection title={t(editorMessages.audio)}>
        <PercentRow
          label={t(editorMessages.master)}
          name={t(editorMessages.masterVolume)}
          share={settings.masterVolume}
          wheel={5}
          onChange={(masterVolume, final) => onSettings({ masterVolume }, final)}
        />
      </PanelSection>
    </>
  );
}
