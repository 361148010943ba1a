import { estimateCaptionSeconds } from '../../../shared/captions/speech-models.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { devSetting } from '../../dev-settings.ts';
import { captionsMachine } from '../models/graphics-card.ts';

/** How long whisper-server may say nothing about a sound, in milliseconds: slow computers get their time. */
export function whisperStallMs(clipSeconds: number, model: TranscriptionModel): number {
  const override = devSetting('STROVIA_WHISPER_STALL_MS');
  if (override !== undefined) return Number(override);
  const machine = captionsMachine();
  const perMinute = machine ? estimateCaptionSeconds(model, machine) : 0;
  return 1000 * Math.max(180, 4 * ((30 + 0.05 * clipSeconds) / 60) * perMinute);
}
