/** How tall a stream's picture should be, as "Auto" sees it. */

const HEIGHTS = [360, 480, 720, 1080, 1440, 2160] as const;
const LOWEST = HEIGHTS[0];
const TALLEST = 2160;
/** A picture a little smaller than its place looks as good. */
const ENOUGH = 0.9;

/** What a processor draws in a second beside the interface. */
const PIXELS_WITHOUT_CARD = 250_000_000;

const above = (height: number) => HEIGHTS.find((each) => each > height) ?? TALLEST;
const below = (height: number) => HEIGHTS.findLast((each) => each < height) ?? LOWEST;

export const stepsBelow = (height: number, steps: number): number =>
  steps > 0 ? stepsBelow(below(height), steps - 1) : height;

/** For a picture that is drawn so many device pixels high. */
export const heightFor = (drawn: number) => HEIGHTS.find((height) => height >= ENOUGH * drawn) ?? TALLEST;

/** The tallest of a stream's qualities up to a height, else the lowest. They are named like "720p60", tallest first. */
export const qualityUpTo = (qualities: readonly string[], height: number): string | undefined =>
  qualities.find((name) => Number.parseInt(name, 10) <= height) ?? qualities.at(-1);

/** No picture is taller, whatever its place: the big one beside the others has a limit of its own. */
export interface Ceiling {
  readonly main: number;
  readonly others: number;
}
export const NO_CEILING: Ceiling = { main: TALLEST, others: TALLEST };

/** What the places on the screen ask for. */
export interface Wanted {
  /** null unless one of them is big. */
  readonly main: number | null;
  readonly others: readonly number[];
}

export const isLowered = ({ main, others }: Ceiling) => main < TALLEST || others < TALLEST;

/** A step down from what is drawn now. The big picture is cut last. */
export function lower(ceiling: Ceiling, { main, others }: Wanted): Ceiling {
  const tallest = Math.min(ceiling.others, Math.max(LOWEST, ...others));
  if (main === null) return { main: below(tallest), others: below(tallest) };
  if (tallest > LOWEST) return { ...ceiling, others: below(tallest) };
  return { ...ceiling, main: below(Math.min(ceiling.main, main)) };
}

export function raise(ceiling: Ceiling, { main }: Wanted): Ceiling {
  if (main === null) return { main: above(ceiling.others), others: above(ceiling.others) };
  if (ceiling.main < TALLEST) return { ...ceiling, main: above(ceiling.main) };
  return { ...ceiling, others: above(ceiling.others) };
}

/** Small pictures have 30 frames a second, the others 60. */
const pixels = (height: number) => ((height * height * 16) / 9) * (height < 720 ? 30 : 60);

/** Where to begin on a computer without a graphics card. */
export function ceilingWithoutCard(wanted: Wanted): Ceiling {
  let ceiling = NO_CEILING;
  const cost = () =>
    wanted.others.reduce((sum, height) => sum + pixels(Math.min(height, ceiling.others)), 0) +
    (wanted.main === null ? 0 : pixels(Math.min(wanted.main, ceiling.main)));
  while (cost() > PIXELS_WITHOUT_CARD && ceiling.main > LOWEST) ceiling = lower(ceiling, wanted);
  return ceiling;
}
