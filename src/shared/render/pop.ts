import { decimal } from './numbers.ts';

/** How captions and texts pop in: their scale by the seconds that they have been on screen. */
export const POP_KEYS = [
  { at: 0, scale: 0.7 },
  { at: 0.09, scale: 1.08 },
  { at: 0.16, scale: 1 },
] as const;

const steps = POP_KEYS.slice(1).map((to, index) => ({ from: POP_KEYS[index] ?? to, to }));

export function popScale(seconds: number): number {
  const step = seconds < 0 ? undefined : steps.find(({ to }) => seconds < to.at);
  if (!step) return 1;
  const { from, to } = step;
  return from.scale + ((to.scale - from.scale) * (seconds - from.at)) / (to.at - from.at);
}

/** The same as a filter expression of the time t of the picture's own stream. */
export function popScaleExpr(): string {
  return steps.reduceRight((after, { from, to }) => {
    const slope = (to.scale - from.scale) / (to.at - from.at);
    const growth = `${slope < 0 ? '-' : '+'}${decimal(Math.abs(slope), 6)}*(t-${from.at})`;
    return `if(lt(t\\,${to.at})\\,${from.scale}${growth}\\,${after})`;
  }, '1');
}

/** The same as override tags of a subtitle file. */
export function assPopTags(): string {
  const size = (scale: number) => `\\fscx${Math.round(scale * 100)}\\fscy${Math.round(scale * 100)}`;
  const ms = (at: number) => Math.round(at * 1000);
  const moves = steps.map(({ from, to }) => `\\t(${ms(from.at)},${ms(to.at)},${size(to.scale)})`);
  return size(POP_KEYS[0].scale) + moves.join('');
}
