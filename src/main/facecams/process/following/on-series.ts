import { percentile } from '../numbers/percentiles.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';

/** For each sample of a video, whether a cam shows. */
export type OnSeries = readonly boolean[];

/** A cam shows where it is framed about as well as at its best. `step` is the time between samples, in seconds. */
export function camOnSeries(
  series: readonly (readonly number[])[],
  { track_ratio, track_smooth }: Pick<AnalysisConfig, 'track_ratio' | 'track_smooth'>,
  step: number,
): OnSeries[] {
  const width = Math.max(1, Math.round(track_smooth / step));
  return series.map((values) => {
    if (values.length === 0) return [];
    const best = percentile(values, 90);
    return majoritySmooth(
      values.map((value) => best > 0 && value >= track_ratio * best),
      width,
    );
  });
}

/** Each sample as most of those around it. */
function majoritySmooth(flags: OnSeries, width: number): OnSeries {
  if (width <= 1) return flags;
  const half = Math.floor(width / 2);
  return flags.map((_, place) => {
    const around = flags.slice(Math.max(0, place - half), place + half + 1);
    return 2 * around.filter(Boolean).length > around.length;
  });
}
