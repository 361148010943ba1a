import type { CaptionLook } from '../project/settings.ts';
import type { TextItem } from '../project/text-item.ts';
import { decimal } from './numbers.ts';

/** How texts or captions move while they are shown, for all that have to know of it. */
export interface Motion {
  /** On the stage: their scale by the seconds that they have been on screen. */
  scaleAt: (seconds: number) => number;
  /** In the file: the same for their picture, whose own time starts with them. */
  filter: string;
  /** … and as override tags, for captions that are written without a picture. */
  tags: string;
  /** Their scale where they are largest. */
  peak: number;
}

const POP_KEYS = [
  { at: 0, scale: 0.7 },
  { at: 0.09, scale: 1.08 },
  { at: 0.16, scale: 1 },
] as const;

const steps = POP_KEYS.slice(1).map((to, index) => ({ from: POP_KEYS[index] ?? to, to }));

function popScale(seconds: number): number {
  const step = seconds < 0 ? undefined : steps.find(({ to }) => seconds < to.at);
  if (!step) return 1;
  const { from, to } = step;
  return from.scale + ((to.scale - from.scale) * (seconds - from.at)) / (to.at - from.at);
}

function popFilter(): string {
  const scale = steps.reduceRight((after, { from, to }) => {
    const slope = (to.scale - from.scale) / (to.at - from.at);
    const growth = `${slope < 0 ? '-' : '+'}${decimal(Math.abs(slope), 6)}*(t-${from.at})`;
    return `if(lt(t\\,${to.at})\\,${from.scale}${growth}\\,${after})`;
  }, '1');
  return `scale=w=iw*${scale}:h=ih*${scale}:eval=frame`;
}

function popTags(): string {
  const size = (scale: number) => `\\fscx${Math.round(scale * 100)}\\fscy${Math.round(scale * 100)}`;
  const ms = (at: number) => Math.round(at * 1000);
  const moves = steps.map(({ from, to }) => `\\t(${ms(from.at)},${ms(to.at)},${size(to.scale)})`);
  return size(POP_KEYS[0].scale) + moves.join('');
}

const POP: Motion = {
  scaleAt: popScale,
  filter: popFilter(),
  tags: popTags(),
  peak: Math.max(...POP_KEYS.map(({ scale }) => scale)),
};

export const textMotion = ({ pop }: Pick<TextItem, 'pop'>): Motion | undefined => (pop ? POP : undefined);

export const captionMotion = ({ captionPop }: Pick<CaptionLook, 'captionPop'>) => textMotion({ pop: captionPop });
