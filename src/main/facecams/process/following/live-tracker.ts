/*
 * Follows known cams through a live stream by keeping the last minutes of samples in memory. Each
 * pushed frame is reduced to two measures for each cam: a strength, later compared with that cam's
 * own best, and whether its sides pass a fixed bar. A stretch needs both, so that a place where
 * nothing is ever drawn does not count as a cam just for being near its own weak best. Frames must
 * be pushed in order of time, since ranges are found by first and last place.
 */
import type { Frame } from '../frames/frame.ts';
import type { FollowedCam, LiveStretch } from '../messages.ts';
import { percentile } from '../numbers/percentiles.ts';
import { ANALYSIS_DEFAULTS } from '../rules/analysis-config.ts';
import type { OpenCv } from '../window/opencv.ts';
import { drawnSideStrength, edgesOfFrame, sideStrength } from '../window/sides.ts';
import { camOnSeries, type OnSeries } from './on-series.ts';
import { stretchesFromSeries } from './segments.ts';

/** Times are seconds on the stream's clock. */
const HISTORY_SECONDS = 300;
const RECENT_SECONDS = 20;
const DRAWN_SIDE_MIN = 0.55;
/** A cam shows in a stretch where it is drawn at least twice, and this often. */
const SHOWN_MIN_SHARE = 0.2;
/**
 * With fewer recent samples than this, no search is asked for yet.
 */
const LEAST_RECENT = 3;

interface Sample {
  readonly time: number;
  /** For each cam, how well its sides are drawn. */
  readonly strengths: readonly number[];
  readonly drawn: readonly boolean[];
}

/** Follows a live stream's cams by single frames. */
export function createLiveTracker(positions: readonly FollowedCam[]) {
  let samples: readonly Sample[] = [];

  const strengthsOf = (cam: number) => samples.map(({ strengths }) => strengths[cam] ?? 0);

  function isShown(cam: number, first: number, end: number): boolean {
    const drawn = samples.slice(first, end).filter((sample) => sample.drawn[cam]).length;
    // Of 20 samples 4 must be drawn; of 5 the share would ask for one, but two are needed.
    return drawn >= 2 && drawn >= SHOWN_MIN_SHARE * (end - first);
  }

  function onSeries(): OnSeries[] {
    if (samples.length === 0) return positions.map(() => []);
    return camOnSeries(
      positions.map((_, cam) => strengthsOf(cam)),
      ANALYSIS_DEFAULTS,
      usualStep(samples),
    );
  }

  return {
    push(cv: OpenCv, frame: Frame, time: number) {
      const edges = positions.length > 0 ? edgesOfFrame(cv, frame) : null;
      const measured = edges ? positions : [];
      const strengths = measured.map(({ box }) => (edges ? sideStrength(edges, box) : 0));
      const drawn = measured.map(({ box }) => edges !== null && drawnSideStrength(edges, box) >= DRAWN_SIDE_MIN);
      // Without positions the sample is still kept, with empty lists. One exactly 300 seconds old
      // stays.
      samples = [...samples, { time, strengths, drawn }].filter((sample) => time - sample.time <= HISTORY_SECONDS);
    },
    samplesIn: (from: number, to: number) => samples.filter(({ time }) => time >= from && time <= to).length,
    /** When which cams show from one time to another. */
    stretches(from: number, to: number): LiveStretch[] {
      const first = samples.findIndex(({ time }) => time >= from);
      const end = samples.findLastIndex(({ time }) => time <= to) + 1;
      if (first < 0 || end <= first) return [];
      // The flags come from the whole history before they are cut to the range, so that a cam's
      // best may lie outside it.
      const series = onSeries().map((flags, cam) => {
        const shown = isShown(cam, first, end);
        return flags.slice(first, end).map((on) => shown && on);
      });
      const timeOf = (place: number) => toHundredths(samples[first + place]?.time ?? to);
      // Places count from `first`. The outer stretches reach to `from` and `to`, although the
      // nearest samples may lie further in.
      return stretchesFromSeries(series, ANALYSIS_DEFAULTS.max_layout_changes).map((stretch) => ({
        start: stretch.start === 0 ? from : timeOf(stretch.start),
        end: first + stretch.end >= end ? to : timeOf(stretch.end),
        cams: stretch.cams.flatMap((cam) => positions[cam] ?? []),
      }));
    },
    /** Whether the cams have gone, so that others may have come. */
    needsSearch(): boolean {
      if (positions.length === 0) return true;
      const newest = samples.at(-1);
      const recent = newest ? samples.findIndex(({ time }) => newest.time - time <= RECENT_SECONDS) : 0;
      if (samples.length - recent < LEAST_RECENT) return false;
      // One cam is enough to hold off the search: a recent sample must come near its best, and it
      // must be drawn often enough in the recent samples.
      return !positions.some((_, cam) => {
        const strengths = strengthsOf(cam);
        const best = percentile(strengths, 90);
        const isThere = strengths.slice(recent).some((value) => value >= ANALYSIS_DEFAULTS.track_ratio * best);
        return best > 0 && isThere && isShown(cam, recent, samples.length);
      });
    },
  };
}
export type LiveTracker = ReturnType<typeof createLiveTracker>;

/** The usual time between two samples. */
function usualStep(samples: readonly Sample[]): number {
  const gaps = samples.slice(1).map(({ time }, index) => time - (samples[index]?.time ?? 0));
  // The middle gap, so that a pause counts little: gaps of 2, 2 and 9 give 2. With a single sample
  // there is no gap, and the default step is used.
  return gaps.toSorted((left, right) => left - right)[Math.floor(gaps.length / 2)] || ANALYSIS_DEFAULTS.track_step;
}

const toHundredths = (seconds: number) => Math.round(seconds * 100) / 100;
