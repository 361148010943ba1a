/** Glitch and shake jump so many times a second, whatever the frame rate. */
export const GLITCH_RATE = 25;
export const SHAKE_RATE = 30;

/** The torn strips of one glitch set. */
const GLITCH_BANDS = 4;

/** A horizontal strip that is shifted sideways; all measures are shares of the frame. */
export interface GlitchBand {
  set: number;
  index: number;
  y: number;
  h: number;
  dx: number;
}

/** The same number between 0 and 1 for the same seed. */
export function noise(seed: number): number {
  const x = Math.sin(seed * 12.9898) * 43758.5453;
  return x - Math.floor(x);
}

export function jumpAt(seconds: number, rate: number): number {
  return Math.floor(seconds * rate + 0.0001);
}

const indexes = Array.from({ length: GLITCH_BANDS }, (_, index) => index);

/** The two fixed sets of strips, which take turns. */
export const glitchBandSets: readonly (readonly Omit<GlitchBand, 'dx'>[])[] = [0, 1].map((set) =>
  indexes.map((index) => {
    const key = 31 * set + 7 * index;
    return { set, index, y: 0.08 + 0.84 * noise(key + 1), h: 0.015 + 0.05 * noise(key + 2) };
  }),
);

export function glitchBands(step: number, strength: number): GlitchBand[] {
  const bands = glitchBandSets[step % 2] ?? [];
  return bands.map((band) => ({ ...band, dx: 0.25 * strength * (noise(5 * step + band.index) - 0.5) }));
}
