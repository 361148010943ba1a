import { languageName, menusLanguage } from '../../../shared/captions/caption-languages.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { useSpokenLanguages } from '../../frame/use-spoken-languages.ts';
import { Dropdown } from '../../widgets/dropdown.tsx';
import { captionLanguageMessages } from '../../words/caption-language-messages.ts';
import { useT } from '../../words/use-t.ts';
import { SettingRow } from '../rows/setting-row.tsx';
import { speechMessages } from './speech-messages.ts';

interface CaptionsLanguageRowProps {
  settings: Pick<AppSettings, 'captionsLanguage'>;
  update: (patch: SettingsPatch) => void;
}

/** The language of captions, which follows the interface's unless another one is picked. */
export function CaptionsLanguageRow({ settings, update }: CaptionsLanguageRowProps) {
  const t = useT();
  const languages = useSpokenLanguages();
  const label = t(captionLanguageMessages.captionsLanguage);
  const ours = t(speechMessages.captionsLanguageApp, { language: languageName(menusLanguage(t.language), t.language) });
  return (
    <SettingRow label={label} detail={t(speechMessages.captionsLanguageDetail)}>
      <Dropdown<SpokenLanguage | null>
        label={label}
        search={t(captionLanguageMessages.searchLanguages)}
        value={settings.captionsLanguage}
        options={[{ value: null, label: ours }, ...languages]}
        onChange={(captionsLanguage) => update({ captionsLanguage })}
      />
    </SettingRow>
  );
}
