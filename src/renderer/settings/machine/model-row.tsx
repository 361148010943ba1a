import { defaultCaptionsLanguage } from '../../../shared/captions/caption-languages.ts';
import { captionsOnGraphicsCard, effectiveModel } from '../../../shared/captions/model-choice.ts';
import {
  estimateCaptionSeconds,
  formatCaptionSpeed,
  formatModelSize,
  MODEL_FILES,
  MODEL_NAMES,
} from '../../../shared/captions/speech-models.ts';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { TRANSCRIPTION_MODELS } from '../../../shared/settings/choices.ts';
import type { MachineInfo } from '../../../shared/system/machine-info.ts';
import { Dropdown } from '../../widgets/dropdown.tsx';
import { useT } from '../../words/use-t.ts';
import { SettingRow } from '../rows/setting-row.tsx';
import { setupRowMessages } from './setup-row-messages.ts';

interface ModelRowProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
  system: MachineInfo;
}

/** The speech model that captions are to be made with. Picking the recommended one follows the recommendation. */
export function ModelRow({ settings, update, system }: ModelRowProps) {
  const t = useT();
  const onCard = captionsOnGraphicsCard(settings.captionsOnGraphicsCard, system);
  const language = defaultCaptionsLanguage(settings.captionsLanguage, t.language);
  const recommended = effectiveModel({ ...settings, transcriptionModel: 'auto' }, system, language);
  const options = TRANSCRIPTION_MODELS.map((model) => ({
    value: model,
    label: t(MODEL_NAMES[model]),
    detail: [
      formatModelSize(MODEL_FILES[model].bytes),
      formatCaptionSpeed(estimateCaptionSeconds(model, system, onCard), t),
      ...(model === recommended ? [t(setupRowMessages.recommended)] : []),
    ].join(' · '),
  }));
  const picked = effectiveModel(settings, system, language);
  return (
    <SettingRow label={t(setupRowMessages.model)} detail={options.find(({ value }) => value === picked)?.detail}>
      <Dropdown
        label={t(setupRowMessages.model)}
        value={picked}
        options={options}
        onChange={(model) => update({ transcriptionModel: model === recommended ? 'auto' : model })}
      />
    </SettingRow>
  );
}
