import { defaultCaptionsLanguage } from '../../../shared/captions/caption-languages.ts';
import { autoModelNow, recommendTranscriptionModel } from '../../../shared/captions/model-choice.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { currentSettings } from '../../core/settings.ts';
import { uiLanguage } from '../../core/translate.ts';
import { captionsMachine, captionsOnCard } from './graphics-card.ts';
import { loadHearingSpeed } from './hearing-speed.ts';
import { trustedRates } from './rates.ts';
import { downloadModel, modelIsReady } from './speech-models.ts';

/** Of captions whose project has no language of its own. */
export const captionsLanguageNow = (): SpokenLanguage =>
  defaultCaptionsLanguage(currentSettings().captionsLanguage, uiLanguage());

/** The model that a new job hears a language with. A better one that is not there yet is fetched meanwhile. */
export async function modelToUse(language = captionsLanguageNow()): Promise<TranscriptionModel> {
  const { transcriptionModel } = currentSettings();
  if (transcriptionModel !== 'auto') return transcriptionModel;
  await loadHearingSpeed();
  const machine = captionsMachine();
  if (!machine) throw new Error('nothing is known of this computer');
  const onCard = captionsOnCard();
  const recommended = recommendTranscriptionModel(machine, {
    onCard,
    language: captionsLanguageNow(),
    rates: trustedRates(onCard),
  });
  const now = autoModelNow(recommended, language, modelIsReady);
  if (now !== recommended) downloadModel(recommended);
  return now;
}
