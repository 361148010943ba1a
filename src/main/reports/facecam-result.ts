/*
 * Sums up a search for facecams as usage properties, testing the cases in order of precedence:
 * failed, remembered, suggested, guess, then fullcam or none.
 */
import type { FacecamAnswer } from '../../shared/facecams/answer.ts';
import type { UsageProps } from './usage-props.ts';

/** What the look for facecams in a video came to; null when it failed. */
export function facecamResultProps(answer: FacecamAnswer | null): UsageProps {
  if (!answer) return { result: 'failed', stretches: 0, found: 0 };
  const { remembered, stretches, guess, fullframe } = answer;
  const found = answer.found.length;
  if (remembered) return { result: 'remembered', stretches: remembered.stretches.length, found };
  if (stretches.length > 0) return { result: 'suggested', stretches: stretches.length, found };
  // A guess counts as one stretch, but with fullframe set it is reported as fullcam with 0
  // stretches.
  if (guess && !fullframe) return { result: 'guess', stretches: 1, found };
  return { result: fullframe ? 'fullcam' : 'none', stretches: 0, found };
}
