import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import { EDITOR_LAYOUTS } from '../../shared/settings/choices.ts';
import { Dropdown } from '../widgets/dropdown.tsx';
import { useT } from '../words/use-t.ts';
import { editorLayoutMessages } from './editor-layout-messages.ts';
import { Section } from './rows/section.tsx';
import { SettingRow } from './rows/setting-row.tsx';
import { searchNames } from './search/search-names-messages.ts';
import { settingsMessages } from './settings-messages.ts';

interface EditorSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

export function EditorSection({ settings, update }: EditorSectionProps) {
  const t = useT();
  const layouts = EDITOR_LAYOUTS.map((value) => ({ value, label: t(editorLayoutMessages[value]) }));
  const label = t(settingsMessages.previewLayout);
  return (
    <Section id="editor" icon="i-monitor" title={t(settingsMessages.editor)}>
      <SettingRow
        label={label}
        detail={t(settingsMessages.previewLayoutDetail)}
        find={layouts.map((layout) => layout.label)}
        also={searchNames.previewLayout}
      >
        <Dropdown
          label={label}
          options={layouts}
          value={settings.editorLayout}
          onChange={(editorLayout) => update({ editorLayout })}
        />
      </SettingRow>
    </Section>
  );
}
