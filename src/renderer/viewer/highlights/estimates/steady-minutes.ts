import type { TimeLeft } from './time-left.ts';

/** Fewer minutes are told at once; more only once they have stood well above for a while. */

const RISE = 1.5;
const RISE_MINUTES = 2;
const RISE_AFTER_MS = 180_000;
/** An estimate that falls seldom is given longer to fall again. */
const GAPS = 1.5;

/** What was told last, and why. Times are in ms. */
export interface SteadyMinutes {
  readonly minutes: number;
  readonly slower: boolean;
  /** The latest estimate, in seconds. */
  readonly last: number;
  readonly fellAt: number;
  readonly longestGap: number;
  readonly higherSince: number | null;
  /** The lowest estimate since then. */
  readonly lowest: number;
  readonly slowerSince: number | null;
  readonly measured: boolean;
}

/** Never less than one. */
export const wholeMinutes = (seconds: number) => Math.max(1, Math.round(Math.max(0, seconds) / 60));

/** `slowBefore`: earlier searches were slow here as well. */
export function steadyMinutes(
  said: SteadyMinutes | null,
  estimate: TimeLeft,
  now: number,
  slowBefore = false,
): SteadyMinutes {
  const { left, slower, measured = false } = estimate;
  const minutes = wholeMinutes(left);
  const fresh = { last: left, lowest: left, fellAt: now, higherSince: null, slowerSince: null, measured };
  if (!said) return { ...fresh, minutes, slower, longestGap: 0 };
  if (measured && !said.measured) {
    const isTold = minutes <= said.minutes || minutes >= said.minutes + RISE_MINUTES;
    return { ...said, ...fresh, minutes: isTold ? minutes : said.minutes, slower: slowBefore || said.slower };
  }
  const fell = left < said.last;
  const longestGap = fell ? Math.max(said.longestGap, now - said.fellAt) : said.longestGap;
  const wait = Math.max(RISE_AFTER_MS, GAPS * longestGap);
  const next = { ...said, last: left, longestGap, fellAt: fell ? now : said.fellAt };
  return { ...next, ...steadySlower(said, slower, now, wait, slowBefore), ...steadyRise(said, left, now, wait) };
}

function steadySlower(said: SteadyMinutes, slower: boolean, now: number, wait: number, slowBefore: boolean) {
  if (slowBefore) return { slower: true, slowerSince: null };
  if (slower === said.slower) return { slowerSince: null };
  const slowerSince = said.slowerSince ?? now;
  return now - slowerSince >= wait ? { slower, slowerSince: null } : { slowerSince };
}

function steadyRise(said: SteadyMinutes, left: number, now: number, wait: number) {
  const minutes = wholeMinutes(left);
  if (minutes <= said.minutes) return { minutes, higherSince: null, lowest: left };
  if (left / 60 < Math.max(RISE * said.minutes, said.minutes + RISE_MINUTES)) return { higherSince: null };
  const higherSince = said.higherSince ?? now;
  const lowest = said.higherSince === null ? left : Math.min(said.lowest, left);
  return now - higherSince >= wait
    ? { minutes: wholeMinutes(lowest), higherSince: null, lowest }
    : { higherSince, lowest };
}
