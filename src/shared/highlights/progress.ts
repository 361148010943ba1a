import { clamp } from '../clamp.ts';

/** What is no number counts as nothing. */
export const clamp01 = (share: number): number => (Number.isFinite(share) ? clamp(share, 0, 1) : 0);

/** How far this computer is with a VOD: the sound that is here, and what of it was heard. Shares from 0 to 1. */
interface PreparedShares {
  readonly fetched: number;
  readonly heard: number;
}

/** How far the search is altogether. Hearing takes most of the time, and the service finds the rest of the way. */
export function findingProgress({ fetched, heard }: PreparedShares, service: number): number {
  const here = 0.15 * clamp01(fetched) + 0.85 * clamp01(heard);
  return Math.round((0.75 * here + 0.25 * clamp01(service)) * 1000) / 1000;
}
