/*
 * Lets the user choose the layout of the editor's preview. The options follow `EDITOR_LAYOUTS`,
 * the current one comes from `settings`, and a choice goes out through `update`.
 */
import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import { EDITOR_LAYOUTS } from '../../shared/settings/choices.ts';
import { useT } from '../words/use-t.ts';
import { editorLayoutMessages } from './editor-layout-messages.ts';
import { ChoiceRow } from './rows/choice-row.tsx';
import { Section } from './rows/section.tsx';
import { searchNames } from './search/search-names-messages.ts';
import { settingsMessages } from './settings-messages.ts';

interface EditorSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

export function EditorSection({ settings, update }: EditorSectionProps) {
  const t = useT();
  // Options keep the order of `EDITOR_LAYOUTS`. The stored value doubles as the key of its label,
  // so 'preview-right' is saved as it stands and shown as "Preview right" in English.
  return (
    <Section id="editor" icon="i-monitor" title={t(settingsMessages.editor)}>
      <ChoiceRow
        label={t(settingsMessages.previewLayout)}
        detail={t(settingsMessages.previewLayoutDetail)}
        also={searchNames.previewLayout}
        value={settings.editorLayout}
        options={EDITOR_LAYOUTS.map((value) => ({ value, label: t(editorLayoutMessages[value]) }))}
        onChange={(editorLayout) => update({ editorLayout })}
      />
    </Section>
  );
}
