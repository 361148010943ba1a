import './output-section.css';
import { ENCODER_LABELS } from '../../../shared/render/encoder-names.ts';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { useGpuRenderer } from '../../stores/gpu-renderer.ts';
import { useSystemInfo } from '../../stores/system-info.ts';
import { useTemplates } from '../../stores/templates-mirror.ts';
import { TemplateMenu } from '../../templates/template-menu.tsx';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { chooseOutputFolder } from '../choose-output-folder.ts';
import { EncoderRow } from '../machine/encoder-row.tsx';
import { MachineRowToCome } from '../machine/machine-row-to-come.tsx';
import { setupRowMessages } from '../machine/setup-row-messages.ts';
import { Section } from '../rows/section.tsx';
import { SettingRow } from '../rows/setting-row.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { settingsMessages } from '../settings-messages.ts';

interface OutputSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

export function OutputSection({ settings, update }: OutputSectionProps) {
  const t = useT();
  const system = useSystemInfo();
  const gpuRenderer = useGpuRenderer();
  // Until the mirror has its templates, the menu gets an empty list, but still the stored
  // `defaultTemplateId`.
  const templates = useTemplates()?.templates ?? [];
  // Before the system info is known, the placeholder row already shows the saved encoder. 'auto'
  // is tested first because it has its own message, and the other values are looked up in
  // `ENCODER_LABELS`. The real row takes its place when `system` arrives.
  return (
    <Section id="output" icon="i-folder" title={t(settingsMessages.output)} also={searchNames.output}>
      <p className="sv-note">{t(settingsMessages.outputDetail)}</p>
      {system ? (
        <EncoderRow settings={settings} update={update} system={system} gpuRenderer={gpuRenderer} />
      ) : (
        <MachineRowToCome
          label={t(setupRowMessages.encoder)}
          also={searchNames.encoder}
          choice={t(settings.encoder === 'auto' ? setupRowMessages.automatic : ENCODER_LABELS[settings.encoder])}
        />
      )}
      <OutputFolder settings={settings} update={update} />
      <ToggleRow
        label={t(settingsMessages.nameBeforeRender)}
        detail={t(settingsMessages.nameBeforeRenderDetail)}
        also={searchNames.nameBeforeRender}
        on={settings.nameBeforeRender}
        onChange={(nameBeforeRender) => update({ nameBeforeRender })}
      />
      <ToggleRow
        label={t(settingsMessages.autoLoudness)}
        detail={t(settingsMessages.autoLoudnessDetail)}
        also={searchNames.autoLoudness}
        on={settings.autoLoudness}
        onChange={(autoLoudness) => update({ autoLoudness })}
      />
      <SettingRow label={t(settingsMessages.defaultTemplate)} also={searchNames.defaultTemplate}>
        <TemplateMenu
          templates={templates}
          label={t(settingsMessages.defaultTemplate)}
          value={settings.defaultTemplateId}
          onChange={(defaultTemplateId) => update({ defaultTemplateId })}
        />
      </SettingRow>
    </Section>
  );
}

/**
 * Takes the same props as the section, but reads only the folder from the settings. The field is
 * read-only, so the path changes through the dialog alone. That dialog gets the row's label as its
 * title and the present folder to start from. If it is cancelled, `update` is not called and the
 * old folder stays. The click handler needs no catch, as `chooseOutputFolder` logs its own
 * failures.
 */
function OutputFolder({ settings: { outputFolder }, update }: OutputSectionProps) {
  const t = useT();
  const title = t(settingsMessages.outputFolder);
  return (
    <SettingRow label={title} find={[t(settingsMessages.browse)]} also={searchNames.outputFolder}>
      <span className="sv-folder">
        <input className="sv-field" aria-label={title} title={outputFolder} readOnly value={outputFolder} />
        <button type="button" className="btn" onClick={() => chooseOutputFolder(title, outputFolder, update)}>
          <Icon name="i-folder" />
          {t(settingsMessages.browse)}
        </button>
      </span>
    </SettingRow>
  );
}
