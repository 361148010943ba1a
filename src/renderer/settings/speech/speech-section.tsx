import { captionsOnGraphicsCard } from '../../../shared/captions/model-choice.ts';
import { MODEL_NAMES } from '../../../shared/captions/speech-models.ts';
import type { AppSettings, SettingsPatch } from '../../../shared/settings/app-settings.ts';
import { useSystemInfo } from '../../stores/system-info.ts';
import { useT } from '../../words/use-t.ts';
import { MachineRowToCome } from '../machine/machine-row-to-come.tsx';
import { setupRowMessages } from '../machine/setup-row-messages.ts';
import { Section } from '../rows/section.tsx';
import { ToggleRow } from '../rows/toggle-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { CaptionsLanguageRow } from './captions-language-row.tsx';
import { ModelRow } from './model-row.tsx';
import { speechMessages } from './speech-messages.ts';
import { speechModelMessages } from './speech-model-messages.ts';

interface SpeechSectionProps {
  settings: AppSettings;
  update: (patch: SettingsPatch) => void;
}

/** How speech becomes captions on this computer. */
export function SpeechSection({ settings, update }: SpeechSectionProps) {
  const t = useT();
  const system = useSystemInfo();
  const title = t(speechModelMessages.model);
  const { transcriptionModel } = settings;
  return (
    <Section id="speech" icon="i-cpu" title={title} also={searchNames.speech}>
      {system ? (
        <>
          <ModelRow settings={settings} update={update} system={system} />
          <CaptionsLanguageRow settings={settings} update={update} />
          {captionsOnGraphicsCard(true, system) && (
            <ToggleRow
              label={t(speechMessages.captionsOnGraphicsCard)}
              detail={t(speechMessages.captionsOnGraphicsCardDetail)}
              also={searchNames.captionsOnGraphicsCard}
              on={settings.captionsOnGraphicsCard}
              onChange={(on) => update({ captionsOnGraphicsCard: on })}
            />
          )}
        </>
      ) : (
        <MachineRowToCome
          label={title}
          choice={t(transcriptionModel === 'auto' ? setupRowMessages.automatic : MODEL_NAMES[transcriptionModel])}
        />
      )}
    </Section>
  );
}
