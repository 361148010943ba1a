import type { AppSettings, SettingsPatch } from '../../shared/settings/app-settings.ts';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { chooseOutputFolder } from './choose-output-folder.ts';
import { SettingRow } from './rows/setting-row.tsx';
import { settingsMessages } from './settings-messages.ts';

interface RendersGoToProps {
  settings: Pick<AppSettings, 'outputFolder'>;
  update: (patch: SettingsPatch) => void;
}

/** The folder that holds those of the accounts. */
export function RendersGoTo({ settings: { outputFolder }, update }: RendersGoToProps) {
  const t = useT();
  return (
    <SettingRow label={t(settingsMessages.rendersGoTo)} detail={<span className="sv-path">{outputFolder}</span>}>
      <button
        type="button"
        className="btn sv-small"
        onClick={() => chooseOutputFolder(t(settingsMessages.whereRendersGo), outputFolder, update)}
      >
        <Icon name="i-folder" />
        {t(settingsMessages.change)}
      </button>
    </SettingRow>
  );
}
