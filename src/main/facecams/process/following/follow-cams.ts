/*
 * Samples a video at a fixed step and measures in each frame how well the sides of every boxed cam
 * are drawn. Those series become on and off flags, then stretches counted in samples, and at last
 * stretches in seconds. Cams of other kinds are not measured and are added to every stretch.
 */
import type { FacecamAnalysis, SeenCam } from '../../../../shared/facecams/answer.ts';
import { streamFrames, trackDecodeArgs } from '../frames/decode.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { edgesOfFrame, sideStrength } from '../window/sides.ts';
import type { VideoTools } from '../window/video-tools.ts';
import type { Hints } from './hints.ts';
import { camOnSeries } from './on-series.ts';
import { stretchesFromSeries } from './segments.ts';

type Stretch = FacecamAnalysis['stretches'][number];

/** Follows the boxed cams through a whole video by their frames. Answers nothing when no picture could be read. */
export async function followCams(
  { cv, ffmpeg }: VideoTools,
  video: string,
  duration: number,
  found: readonly SeenCam[],
  hints: Hints,
  config: AnalysisConfig,
): Promise<Stretch[] | undefined> {
  const { track_step: step, max_layout_changes: limit } = config;
  const boxed = found.filter(({ kind }) => kind === 'boxed');
  const series = boxed.map((): number[] => []);
  await streamFrames(ffmpeg, trackDecodeArgs(video, duration, 1 / step), (frame) => {
    const edges = edgesOfFrame(cv, frame);
    // Each frame adds one value to every series, so all have the same length and a place times
    // `step` is its time.
    for (const [cam, { box }] of boxed.entries()) series[cam].push(sideStrength(edges, box));
  });
  // Without boxed cams there is no series, so the answer is undefined then too.
  const samples = series[0]?.length ?? 0;
  if (samples === 0) return undefined;
  const others = found.filter(({ kind }) => kind !== 'boxed');
  return stretchesFromSeries(camOnSeries(series, config, step), limit, hints)
    .map(({ start, end, cams }) => ({
      start: toHundredths(start * step),
      end: end < samples ? toHundredths(end * step) : duration,
      cams: [...cams.map((cam) => boxed[cam]), ...others],
    }))
    .filter(({ start, end, cams }) => cams.length > 0 && end > start);
}

const toHundredths = (seconds: number) => Math.round(seconds * 100) / 100;
