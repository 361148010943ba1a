/*
 * Puts a length in seconds into translated words.
 */
import type { Translator } from '../../../shared/words/translator.ts';
import { clippingMessages } from './clipping-messages.ts';

/** The length of a clip: "30s", "2m" or "1m 30s". */
export function captureText(seconds: number, t: Translator): string {
  // Rounding comes before the choice of form, so 59.6 reads "1m" and not "60s"; negative lengths
  // count as 0.
  const whole = Math.max(0, Math.round(seconds));
  if (whole < 60) return t(clippingMessages.seconds, { count: whole });
  const [minutes, rest] = [Math.floor(whole / 60), whole % 60];
  return rest
    ? t(clippingMessages.minutesSeconds, { minutes, seconds: rest })
    : t(clippingMessages.minutes, { count: minutes });
}
