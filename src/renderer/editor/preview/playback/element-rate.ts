import { clamp } from '../../../../shared/clamp.ts';

/** Media elements play between a sixteenth and sixteen times their speed, and throw at anything else. */
export const elementRate = (rate: number) => clamp(rate, 1 / 16, 16);
