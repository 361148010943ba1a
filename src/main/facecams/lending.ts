import type { FacecamAnalysis } from '../../shared/facecams/answer.ts';
import { boxIoU } from '../../shared/facecams/overlap.ts';
import type { Turn } from './analysis-queue.ts';

/** Where a clip was cut out of a past broadcast; times in its seconds. */
export interface VodRange {
  /** The same for all clips of one broadcast. */
  readonly vod: string;
  readonly from: number;
  readonly to: number;
}

interface LentClip extends VodRange {
  readonly path: string;
  readonly duration: number;
  /** Its own analysis still waits or runs. */
  checking: boolean;
  own: FacecamAnalysis | null;
  /** What a clip nearby found, and how many seconds lie between the two. */
  lent: { readonly analysis: FacecamAnalysis; readonly gap: number } | null;
  /** What the Editor was given. */
  shown: FacecamAnalysis | null;
  waiting: { resolve(analysis: FacecamAnalysis): void; reject(error: unknown): void }[];
  waitingOwn: ((analysis: FacecamAnalysis | null) => void)[];
}

const CLIPS_KEPT = 200;
/** From this overlap on, the cams of two clips are in one place. */
const SIBLING_MATCH_IOU = 0.5;

const camFound = (analysis: FacecamAnalysis | null) =>
  analysis !== null && !analysis.fullframe && analysis.found.length > 0;
const noCamFound = (analysis: FacecamAnalysis) => !analysis.fullframe && analysis.found.length === 0;

/** Clips cut out of one broadcast show the cam in one place: a clip that waits for its analysis borrows a neighbour's. */
export function createFacecamLending() {
  const clips = new Map<string, LentClip>();

  function lend(from: LentClip, to: LentClip) {
    if (from === to || from.vod !== to.vod || !from.own || !camFound(from.own)) return;
    if (to.shown || (to.own && !noCamFound(to.own))) return;
    const gap = Math.max(0, from.from - to.to, to.from - from.to);
    if (to.lent && to.lent.gap <= gap) return;
    to.lent = { analysis: overWholeClip(from.own, to.duration), gap };
    answer(to, to.lent.analysis);
  }

  function answer(clip: LentClip, analysis: FacecamAnalysis) {
    const waiting = clip.waiting.splice(0);
    if (waiting.length > 0) clip.shown = analysis;
    for (const { resolve } of waiting) resolve(analysis);
  }

  /** Forgets the oldest clips that nobody waits for. */
  function trim() {
    for (const [path, clip] of clips) {
      if (clips.size <= CLIPS_KEPT) return;
      if (!clip.checking && clip.waiting.length === 0) clips.delete(path);
    }
  }

  const lentShown = (path: string): boolean => {
    const clip = clips.get(path);
    return clip !== undefined && clip.shown !== null && clip.shown !== clip.own;
  };

  return {
    /** Before the clip's own analysis starts. */
    add(path: string, duration: number, { vod, from, to }: VodRange) {
      const clip: LentClip = {
        ...{ vod, from, to, path, duration, checking: true },
        ...{ own: null, lent: null, shown: null, waiting: [], waitingOwn: [] },
      };
      clips.delete(path);
      clips.set(path, clip);
      for (const other of clips.values()) lend(other, clip);
      trim();
    },
    /** The clip's own analysis is known. */
    checked(path: string, analysis: FacecamAnalysis) {
      const clip = clips.get(path);
      if (!clip || clip.own === analysis) return;
      clip.checking = false;
      clip.own = analysis;
      for (const resolve of clip.waitingOwn.splice(0)) resolve(analysis);
      if (clip.lent) warnOfOther(analysis, clip.lent.analysis, clip.shown !== null);
      if (!clip.shown && !noCamFound(analysis)) clip.lent = null;
      answer(clip, analysis);
      for (const other of clips.values()) lend(clip, other);
    },
    failed(path: string, error: unknown) {
      const clip = clips.get(path);
      if (!clip) return;
      clip.checking = false;
      for (const { reject } of clip.waiting.splice(0)) reject(error);
      for (const resolve of clip.waitingOwn.splice(0)) resolve(null);
    },
    /** What the Editor shows for the clip: its own cams, or else borrowed ones. Nothing for clips that nobody lends to. */
    forEditor(path: string): Promise<FacecamAnalysis> | undefined {
      const clip = clips.get(path);
      if (!clip) return undefined;
      const { own, lent, checking } = clip;
      const known = clip.shown ?? (own && !noCamFound(own) ? own : lent?.analysis);
      if (known) {
        clip.shown = known;
        return Promise.resolve(known);
      }
      if (own || !checking) return undefined;
      return new Promise((resolve, reject) => clip.waiting.push({ resolve, reject }));
    },
    turn(path: string): Turn {
      const clip = clips.get(path);
      if (clip && clip.waiting.length > 0) return 'editor';
      if (clip?.shown) return 'shown';
      return clip?.lent ? 'stand-in' : 'new';
    },
    /** Whether the Editor was shown borrowed cams. */
    lentShown,
    /** After borrowed cams were shown: what the clip itself shows, or null when that can't be told. */
    ownCheck(path: string): Promise<FacecamAnalysis | null> | undefined {
      const clip = clips.get(path);
      if (!clip || !lentShown(path)) return undefined;
      if (clip.own || !clip.checking) return Promise.resolve(clip.own);
      return new Promise((resolve) => clip.waitingOwn.push(resolve));
    },
  };
}

export const facecamLending = createFacecamLending();

function overWholeClip({ found }: FacecamAnalysis, duration: number): FacecamAnalysis {
  const cams = () => found.map((cam) => ({ ...cam }));
  return { found: cams(), stretches: [{ start: 0, end: duration, cams: cams() }], fullframe: false, guess: null };
}

function warnOfOther(own: FacecamAnalysis, lent: FacecamAnalysis, wasShown: boolean) {
  const [first] = own.found;
  const isAlike = ({ box, kind }: FacecamAnalysis['found'][number]) =>
    first?.kind === kind && boxIoU(first.box, box) >= SIBLING_MATCH_IOU;
  if (lent.found.some(isAlike)) return;
  const found = first ? "its cam elsewhere than its sibling's" : 'no cam';
  const kept = noCamFound(own) ? 'kept the lent one' : 'it takes its own';
  console.warn(
    `[facecam] a VOD clip's own check found ${found}; ${wasShown ? 'kept the one the Editor showed' : kept}`,
  );
}
