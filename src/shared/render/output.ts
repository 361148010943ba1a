import type { Project } from '../project/document.ts';
import type { Aspect } from '../project/settings.ts';

/** The size of rendered videos, in pixels. */
export const OUTPUT_SIZE: Record<Aspect, { width: number; height: number }> = {
  '9:16': { width: 1080, height: 1920 },
  '1:1': { width: 1080, height: 1080 },
  '4:5': { width: 1080, height: 1350 },
  '16:9': { width: 1920, height: 1080 },
};

/** Frames per second of the rendered video. Layers over the main track do not count. */
export function outputFps(project: Project): 30 | 60 {
  const used = new Set(project.video.map((clip) => clip.mediaId));
  const fast = project.media.some(({ id, kind, fps = 0 }) => kind === 'video' && fps >= 50 && used.has(id));
  return fast ? 60 : 30;
}

/** What every picture of the output is made for. */
export interface Frame {
  width: number;
  height: number;
  fps: number;
}

export function outputFrame(project: Project): Frame {
  return { ...OUTPUT_SIZE[project.settings.aspect], fps: outputFps(project) };
}

/** The first frame that does not start before the time. The allowance keeps rounding errors from adding one. */
export function frameFrom(seconds: number, rate: number): number {
  return Math.ceil(seconds * rate - 0.0000001);
}

export interface FrameRun {
  first: number;
  count: number;
}

/** The output frames that start inside a stretch of the timeline. */
export function framesOf(span: { from: number; to: number }, fps: number): FrameRun {
  const first = Math.max(0, frameFrom(span.from, fps));
  return { first, count: Math.max(0, frameFrom(span.to, fps) - first) };
}

/**
 * Whole frames (or samples) of pieces laid end to end. Only the running sum is rounded, so that they add up to the
 * rounded total however many pieces there are.
 */
export function segmentFrameCounts(durations: readonly number[], rate: number): number[] {
  let sum = 0;
  let end = 0;
  return durations.map((duration) => {
    sum += duration;
    const begin = end;
    end = Math.max(1, frameFrom(sum, rate));
    return end - begin;
  });
}
