import type { MomentFrame } from '../following/hints.ts';
import { decodeWindows } from '../frames/decode.ts';
import type { AnalysisConfig } from '../rules/analysis-config.ts';
import { combineWindows } from './combine-windows.ts';
import type { AnalysisContext } from './context.ts';
import { type Guess, guessCams } from './guess-cams.ts';
import { momentFrame, withPortraitCams } from './moment-frames.ts';
import { viewWindow, type WindowView } from './view-window.ts';

/** Looks closely at some moments of a video, and between them to see what lasts. */
export async function scanMoments(
  context: AnalysisContext,
  video: string,
  moments: readonly number[],
  config: AnalysisConfig,
): Promise<{ frames: readonly MomentFrame[]; guesses: readonly Guess[] }> {
  const points = withPointsBetween(moments, config.extra_moments);
  const views: WindowView[] = [];
  for await (const frames of decodeWindows(context.ffmpeg, video, points, config)) {
    views.push(await viewWindow(context, frames, config));
  }
  const mainPlaces = moments.map((moment) => points.indexOf(moment));
  const found = combineWindows(views, config);
  const certain = mainPlaces.map((place) => momentFrame(views[place], place, found, config));
  const frames = withPortraitCams(certain, mainPlaces, views, found, config);
  const isEmpty = frames.every(({ cams }) => cams.length === 0);
  return { frames, guesses: isEmpty ? guessCams(views, config) : [] };
}

function withPointsBetween(moments: readonly number[], count: number): number[] {
  const between = moments.slice(1).flatMap((to, place) => {
    const from = moments[place];
    return Array.from({ length: count }, (_, step) => from + ((to - from) * (step + 1)) / (count + 1));
  });
  return [...new Set([...moments, ...between])].sort((a, b) => a - b);
}
