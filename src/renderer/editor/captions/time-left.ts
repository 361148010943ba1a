import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { makeCaptionsMessages } from './make-captions-messages.ts';

type Amount = [count: number, unit: 'second' | 'minute' | 'hour'];

function inUnits(seconds: number): Amount {
  if (seconds < 60) return [Math.ceil(seconds / 5) * 5, 'second'];
  if (seconds < 3600) return [Math.ceil(seconds / 60), 'minute'];
  return [Math.ceil(seconds / 360) / 10, 'hour'];
}

/** "About 2 min left", and when that will be; nothing while nobody can tell. */
export function timeLeft(t: Translator, { remainingSeconds = 0, estimatedFinishAt }: CaptionProgress): string[] {
  if (!(remainingSeconds > 0 && remainingSeconds < Infinity)) return [];
  const [count, unit] = inUnits(remainingSeconds);
  const duration = new Intl.NumberFormat(t.language, { style: 'unit', unit, maximumFractionDigits: 1 }).format(count);
  const left = t(makeCaptionsMessages.captionTimeRemaining, { duration });
  if (remainingSeconds < 60 || estimatedFinishAt === undefined) return [left];
  const clock = new Intl.DateTimeFormat(t.language, { hour: 'numeric', minute: '2-digit' });
  return [left, t(makeCaptionsMessages.captionEstimatedFinish, { time: clock.format(estimatedFinishAt) })];
}
