import type { Project } from '../project/document.ts';
import type { TransitionPose } from '../project/transition-pose.ts';
import { type JoinWindow, joinWindows } from '../project/transition-windows.ts';
import { type Frame, type FrameRun, framesOf, outputFrame, segmentFrameCounts } from './output.ts';
import { type TimelineSegment, timelineSegments } from './segments.ts';
import type { SourceFacts } from './source-facts.ts';
import { windowPoses } from './transition-graph.ts';

/** The output frames that a graph draws. */
export interface PictureRange {
  first: number;
  /** The frame after the last one; Infinity for the rest of the edit. */
  end: number;
  /** Times at which the pieces of the timeline are cut, so that graphs of neighbouring ranges agree. */
  splits: readonly number[];
}

/** A filter graph under construction. */
export interface Graph {
  inputs: string[][];
  /** Streams that are read for their clock alone. */
  clocks: string[];
  filters: string[];
  sources?: SourceFacts | undefined;
}

/** Adds an input and tells its number. */
export function addInput(graph: Graph, ...args: string[]): number {
  return graph.inputs.push(args) - 1;
}

/**
 * FFmpeg's arguments for the files that a graph reads. Inside the graph, streams that nobody sees or hears could end it
 * early, or never: FFmpeg 7 waits for them. So they go to an output of their own, which ends at once.
 */
export function inputArgs({ inputs, clocks }: Graph): string[] {
  const nowhere = ['-c', 'copy', '-t', '0.001', '-f', 'null', '-'];
  return [
    ...inputs.flat(),
    ...(clocks.length > 0 ? [...clocks.flatMap((stream) => ['-map', stream]), ...nowhere] : []),
  ];
}

export interface PlannedSegment {
  segment: TimelineSegment;
  frames: FrameRun;
  /** Seconds from its beginning, which may lie between two frames, to its first frame. */
  lag: number;
}

interface PlannedWindow {
  window: JoinWindow;
  frames: FrameRun;
  poses: TransitionPose[];
}

/** Which piece and which transition holds which frames of the output. */
export interface RenderPlan {
  project: Project;
  frame: Frame;
  /** Where the pieces are cut besides their own ends. */
  splits: readonly number[];
  segments: PlannedSegment[];
  windows: PlannedWindow[];
}

export function planRender(project: Project, splits: readonly number[] = []): RenderPlan {
  const frame = outputFrame(project);
  const files = new Set(project.media.map(({ id }) => id));
  const windows = joinWindows(project).flatMap((window) => {
    const frames = framesOf(window, frame.fps);
    const hasPictures = files.has(window.a.mediaId) && files.has(window.b.mediaId);
    return hasPictures && frames.count > 0 ? [{ window, frames, poses: windowPoses(window, frame.fps) }] : [];
  });
  const segments = timelineSegments(
    project,
    windows.map(({ window }) => window),
    splits,
  );
  const counts = segmentFrameCounts(
    segments.map(({ duration }) => duration),
    frame.fps,
  );
  let first = 0;
  let begin = 0;
  return {
    project,
    frame,
    splits,
    windows,
    segments: segments.map((segment, index) => {
      const frames = { first, count: counts[index] ?? 0 };
      const lag = first / frame.fps - begin;
      first += frames.count;
      begin += segment.duration;
      return { segment, frames, lag };
    }),
  };
}

export function isDrawn({ first, count }: FrameRun, range: PictureRange): boolean {
  if (count === 0) return first >= range.first && first < range.end;
  return first >= range.first && first + count <= range.end;
}
