import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import type { MachineInfo } from '../../../shared/system/machine-info.ts';
import { useEncoderStatus } from '../../stores/status-mirrors.ts';
import { Dropdown } from '../../widgets/dropdown.tsx';
import { useT } from '../../words/use-t.ts';
import { SettingRow } from '../rows/setting-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { automaticRowMeta, encoderViews } from './encoder-row-view.ts';
import { setupRowMessages } from './setup-row-messages.ts';

interface EncoderRowProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
  system: MachineInfo;
  /** What the browser calls the graphics card in use. */
  gpuRenderer: string | null;
}

/** The encoder of all renders, with what this computer can do with it. */
export function EncoderRow({ settings, update, system, gpuRenderer }: EncoderRowProps) {
  const t = useT();
  const status = useEncoderStatus();
  const views = encoderViews(system, gpuRenderer, status, t);
  const picked = views.find(({ encoder }) => encoder === settings.encoder);
  const automatic = t(setupRowMessages.automatic);
  // One that cannot be used stays while it is the chosen one, so that the detail can say why.
  const offered = views.filter((view) => !view.disabled || view === picked);
  return (
    <SettingRow
      label={t(setupRowMessages.encoder)}
      detail={picked?.meta ?? automaticRowMeta(status, t)}
      also={searchNames.encoder}
    >
      <Dropdown<AppSettings['encoder']>
        label={t(setupRowMessages.encoder)}
        placeholder={automatic}
        value={settings.encoder}
        options={[
          { value: 'auto', label: automatic },
          ...offered.map(({ encoder, label }) => ({ value: encoder, label })),
        ]}
        onChange={(encoder) => update({ encoder })}
      />
    </SettingRow>
  );
}
