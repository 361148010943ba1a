import type { Loudness } from '../../shared/render/ffmpeg-output.ts';
import { TRIAL_GAINS } from '../../shared/render/loudness-args.ts';
import { CEILING_DB, type LoudnessLevel } from '../../shared/render/sound-filters.ts';

/** What every edit is brought to, in LUFS. */
const TARGET = -14;
const SILENCE = -70;
const MOST_GAIN = 30;

const rounded = (decibels: number) => Math.round(decibels * 100) / 100;

/** The gain that brings a mix to the target. Silence gets none. */
export function loudnessGain({ integrated, truePeak }: Loudness): LoudnessLevel | null {
  if (integrated <= SILENCE) return null;
  const gainDb = rounded(Math.min(MOST_GAIN, TARGET - integrated));
  return { gainDb, limited: truePeak + gainDb > CEILING_DB };
}

/**
 * The limiter takes away some of the gain. This finds the gain that is right behind it, between the trials that were
 * measured with a little more each time.
 */
export function refineLoudnessGain(level: LoudnessLevel, trials: readonly number[]): LoudnessLevel {
  const points = trials.map((loudness, index) => ({ extra: TRIAL_GAINS[index] ?? 0, loudness }));
  const reached = points.findIndex(({ loudness }) => loudness >= TARGET);
  const [before, after] = [points[reached - 1], points[reached]];
  let extra = after ? after.extra : (points.at(-1)?.extra ?? 0);
  if (before && after) {
    const share = (TARGET - before.loudness) / (after.loudness - before.loudness);
    extra = before.extra + share * (after.extra - before.extra);
  }
  return { gainDb: rounded(Math.min(MOST_GAIN, level.gainDb + extra)), limited: true };
}
