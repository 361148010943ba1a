import type { Clip } from '../../../../shared/project/clip.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { clipAt } from '../../../../shared/project/queries.ts';
import {
  HIDDEN,
  type Pose,
  STILL,
  type TransitionPose,
  transitionPose,
} from '../../../../shared/project/transition-pose.ts';
import type { JoinWindow, TransitionWindow } from '../../../../shared/project/transition-windows.ts';

/**
 * One video element plays the main track, and cannot show two pieces at once, nor another file at once. Around every
 * join that asks for it, a copy of the incoming piece stands beside it: readied ahead of time, shown through the
 * transition, and held afterwards until the main picture has caught up.
 */

/** Seconds of the timeline before its turn from which a join's copy, a video layer or a sound is there and waits. */
export const READY_BEFORE = 1.5;
/** … and before a join's window from which its copy plays. */
export const PLAY_BEFORE = 0.6;
/** The longest that a copy stands in after its window. */
export const HOLD_AFTER = 2;
/** Just inside a piece, seen from its end. */
const NUDGE = 0.001;

export const joinKey = ({ a, b }: Pick<JoinWindow, 'a' | 'b'>) => `${a.id}-${b.id}`;

/** What earlier moments have left behind. All are keys of joins. */
export interface JoinMemory {
  /** Copies that have a frame to show. */
  ready: readonly string[];
  /** The join after which the main picture has caught up. */
  handedBack: string | null;
  /** The plain cut under whose copy the main picture may change its file. */
  covered: string | null;
}
export const NO_MEMORY: JoinMemory = { ready: [], handedBack: null, covered: null };

/** The incoming piece of a join, beside the main picture. */
interface JoinCopy {
  join: JoinWindow;
  pose: Pose;
  /** How white the flash over it is. */
  white: number;
  /** It lies over the main picture, and not out of sight under it. */
  isShown: boolean;
}

export interface Staging {
  /** The piece in the main picture; none over a gap. */
  clip: Clip | undefined;
  /** The time by which that picture is laid out. */
  layoutAt: number;
  /** The transition under the playhead. */
  window: JoinWindow | undefined;
  /** For the join that is being readied or passed, and for the one that is held. */
  copies: readonly JoinCopy[];
  /** The join whose copy stands in for the main picture. */
  held: JoinWindow | undefined;
  /** The held join is a plain cut, and its copy was not drawn over the main picture yet. */
  uncovered: boolean;
  /** How both pictures of the transition stand; none while its copy is not ready. */
  pose: TransitionPose | undefined;
}

/** What the frame shows of the main track at a time. */
export function stagingAt(project: Project, joins: readonly JoinWindow[], time: number, memory: JoinMemory): Staging {
  const isReady = (join: JoinWindow) => memory.ready.includes(joinKey(join));
  const under = clipAt(project, time);
  const near = joins.find(({ from, to }) => from - READY_BEFORE <= time && time < to);
  const window = near && time >= near.from ? near : undefined;
  const held = joins.find(
    (join) =>
      join.to <= time && time < join.to + HOLD_AFTER && joinKey(join) !== memory.handedBack && join.b.id === under?.id,
  );
  const uncovered = held !== undefined && isPlainCut(held) && joinKey(held) !== memory.covered;
  const pose = window && !held && isReady(window) ? poseAt(window, time) : undefined;
  // Drawn ahead of a plain cut, though unseen, a copy shows without a delay.
  const isComing = near !== undefined && isPlainCut(near) && time >= near.cut - PLAY_BEFORE && isReady(near);
  const copies: JoinCopy[] = [];
  if (held) copies.push({ join: held, pose: STILL, white: 0, isShown: isReady(held) });
  if (near) {
    const coming = pose?.b ?? (isComing ? HIDDEN : STILL);
    copies.push({ join: near, pose: coming, white: pose?.white ?? 0, isShown: isComing || pose !== undefined });
  }
  return {
    clip: window?.a ?? (uncovered ? held?.a : under),
    layoutAt: window ? window.cut - NUDGE : time,
    window,
    copies,
    held,
    uncovered,
    pose,
  };
}

const isPlainCut = ({ from, to }: JoinWindow) => from === to;

export function poseAt({ from, to, transition }: TransitionWindow, time: number): TransitionPose {
  const seconds = Math.min(Math.max(time - from, 0), to - from);
  return transitionPose(transition, seconds / (to - from), seconds);
}

/**
 * Forgets what a playhead that went back makes untrue. Where no copy covers a plain cut, there is nothing to wait for:
 * the main picture changes its file at once.
 */
export function rememberedAt(memory: JoinMemory, joins: readonly JoinWindow[], time: number): JoinMemory {
  const past = joins.filter(({ to }) => to <= time).map(joinKey);
  const kept = (key: string | null) => (key !== null && past.includes(key) ? key : null);
  const last = past.at(-1);
  const isBare = last !== undefined && !memory.ready.includes(last);
  const covered = isBare ? last : kept(memory.covered);
  const handedBack = kept(memory.handedBack);
  if (covered === memory.covered && handedBack === memory.handedBack) return memory;
  return { ...memory, covered, handedBack };
}
