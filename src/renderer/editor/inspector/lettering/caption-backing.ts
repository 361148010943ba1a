import type { CaptionLook } from '../../../../shared/project/settings.ts';
import type { Backing } from './background-and-shadow.tsx';

const KEYS: readonly (keyof Backing)[] = [
  'background',
  'backgroundColor',
  'backgroundOpacity',
  'backgroundPaddingX',
  'backgroundPaddingY',
  'backgroundRadius',
  'shadow',
  'shadowColor',
  'shadowOpacity',
  'shadowBlur',
  'shadowDistance',
  'shadowAngle',
];

/** What a field of a text is called in the captions' look. */
const inCaptions = <Key extends keyof Backing>(key: Key) =>
  `caption${key.charAt(0).toUpperCase()}${key.slice(1)}` as `caption${Capitalize<Key>}`;

/** The captions' box and shadow as a text has them, and a change of them as the captions take it. */
export const backingOf = (look: CaptionLook) =>
  Object.fromEntries(KEYS.map((key) => [key, look[inCaptions(key)]])) as unknown as Backing;

export const captionPatch = (patch: Partial<Backing>): Partial<CaptionLook> =>
  Object.fromEntries(Object.entries(patch).map(([key, value]) => [inCaptions(key as keyof Backing), value]));
