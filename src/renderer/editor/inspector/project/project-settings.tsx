import { ASPECTS } from '../../../../shared/project/settings.ts';
import { ColorPicker } from '../../../widgets/color-picker.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { makeCaptionsMessages } from '../../captions/make-captions-messages.ts';
import { useEditor, useEditorState, useProject } from '../../controller/editor-context.ts';
import { unlockGraphics, useGraphicsUnlocked } from '../../controller/graphics-lock.ts';
import { ChoiceRow } from '../../controls/choice-row.tsx';
import { PanelSection } from '../../controls/panel-section.tsx';
import { PercentRow } from '../../controls/slider-row.tsx';
import { SwitchRow } from '../../controls/switch-row.tsx';
import { editorMessages } from '../../words/editor-messages.ts';
import { clipPanelMessages } from '../clip/clip-panel-messages.ts';
import { projectPanelMessages } from './project-panel-messages.ts';

/** What holds for the whole edit. */
export function ProjectSettings() {
  const t = useT();
  const { onSettings } = useEditor();
  const { settings } = useProject();
  const isUnlocked = useGraphicsUnlocked();
  const isDesigning = useEditorState(({ design }) => design !== null);
  return (
    <>
      <PanelSection title={t(editorMessages.project)}>
        <SwitchRow
          label={t(projectPanelMessages.unlockGraphics)}
          isOn={isUnlocked}
          onChange={unlockGraphics}
          help={
            <button
              type="button"
              className="sv-help"
              aria-label={t(projectPanelMessages.unlockGraphicsHelp)}
              title={t(projectPanelMessages.unlockGraphicsHelp)}
            >
              <Icon name="ph-question" />
            </button>
          }
        />
        <ChoiceRow
          name={t(projectPanelMessages.aspectRatio)}
          isNameShown
          options={ASPECTS.map((aspect) => ({ value: aspect, label: aspect }))}
          value={settings.aspect}
          onChange={(aspect) => onSettings({ aspect })}
        />
        <ChoiceRow
          name={t(projectPanelMessages.videoFill)}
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
        {isDesigning && (
          <>
            <ChoiceRow
              name={t(projectPanelMessages.videoScaling)}
              isNameShown
              options={[
                { value: 'manual', label: t(projectPanelMessages.videoScaleManual) },
                { value: 'fill', label: t(clipPanelMessages.videoScaleFill) },
                { value: 'fit', label: t(clipPanelMessages.videoScaleFit) },
              ]}
              value={settings.videoScale}
              onChange={(videoScale) => onSettings({ videoScale })}
            />
            <SwitchRow
              label={t(makeCaptionsMessages.addCaptions)}
              isOn={settings.addCaptions}
              onChange={(addCaptions) => onSettings({ addCaptions })}
            />
          </>
        )}
      </PanelSection>

      <PanelSection title={t(editorMessages.audio)}>
        <PercentRow
          label={t(projectPanelMessages.master)}
          name={t(projectPanelMessages.masterVolume)}
          share={settings.masterVolume}
          wheel={5}
          onChange={(masterVolume, final) => onSettings({ masterVolume }, final)}
        />
      </PanelSection>
    </>
  );
}
