import { clamp } from '../../../shared/clamp.ts';

/** What a number field takes, and how it writes it. */
export interface NumberRules {
  /** What one pixel of scrubbing is worth. */
  step?: number;
  min?: number;
  max?: number;
  decimals?: number;
}

export const withinRules = (value: number, { min = -Infinity, max = Infinity }: NumberRules) => clamp(value, min, max);

/** Adding 0 takes the sign off a 0. */
const rounded = (value: number, decimals: number) => Number(value.toFixed(decimals)) + 0;

export const shownNumber = (value: number, decimals = 0) => rounded(value, decimals).toFixed(decimals);

/** A decimal comma is what many keyboards have. An emptied field counts as 0; what is no number answers null. */
export function typedNumber(text: string): number | null {
  const number = Number(text.replace(',', '.'));
  return Number.isFinite(number) ? number : null;
}

/** The value after the pointer has travelled from where it was pressed. */
export function scrubbed(pressed: number, travel: number, rules: NumberRules): number {
  const { step = 1, decimals = 0 } = rules;
  return withinRules(rounded(pressed + travel * step, decimals), rules);
}
