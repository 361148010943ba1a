/*
 * Writes seconds in the translator's language.
 */
import type { Translator } from '../../../../shared/words/translator.ts';
import { makeCaptionsMessages } from '../../captions/make-captions-messages.ts';

/** "0.50 s", and "10.0 s". */
export function secondsText(t: Translator, value: number): string {
  // An equal minimum and maximum keep the zeros at the end, which toLocaleString() would otherwise
  // drop.
  const decimals = value < 10 ? 2 : 1;
  const format = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  return t(makeCaptionsMessages.secondsValue, { seconds: value.toLocaleString(t.language, format) });
}
