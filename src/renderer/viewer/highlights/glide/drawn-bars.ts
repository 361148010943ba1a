import { type GlideSegment, nextSegment, segmentAt } from './glide-segment.ts';
import { type BarStage, glideStep, STALE_MS } from './glide-step.ts';

export interface DrawnBar {
  readonly segment: GlideSegment;
  /** Where it stands now. */
  readonly shown: number;
}

/** What is drawn of each bar. It outlives the screens that draw it. */
const drawings = new Map<string, { readonly segment: GlideSegment; readonly at: number }>();

export function drawBar(key: string, real: number, now: number, stage: BarStage): DrawnBar {
  const was = drawings.get(key);
  const segment =
    was && now - was.at <= STALE_MS
      ? nextSegment(was.segment, now, real, stage)
      : nextSegment(null, now, real, stage, afresh(was, real, now, stage));
  drawings.set(key, { segment, at: now });
  return { segment, shown: segmentAt(segment, now) };
}

/** Nobody has drawn it for a while, but its transition has run on meanwhile. */
const afresh = (was: { segment: GlideSegment; at: number } | undefined, real: number, now: number, stage: BarStage) =>
  glideStep(was ? { shown: segmentAt(was.segment, now), at: was.at, speed: null } : null, real, now, stage);

export const forgetBar = (key: string) => drawings.delete(key);
