import type { VodVisitEvent, VodVisitState } from '../../../../shared/reports/vod-visit.ts';
import type { PlaybackFailure } from '../playback/vod-source.ts';

export type MarkedBy = 'clip' | 'hand' | 'highlight';

interface VisitNow {
  /** Marks that a save is still getting, and the others. */
  readonly saving: number;
  readonly unsaved: number;
  /** Marks that an earlier visit had left. */
  readonly restored: number;
  readonly clipLength: number;
  readonly failing: boolean;
}

/** The words of a player as far as a report takes them. */
const playerCode = (value: string | undefined) => (value && /^[A-Za-z][\w-]{0,47}$/.test(value) ? value : null);

const httpStatus = (status: number | undefined) =>
  status !== undefined && Number.isInteger(status) && status >= 100 && status <= 599 ? status : null;

interface VisitStart {
  readonly id: string;
  /** On the clock of `performance.now()`. */
  readonly openedAt: number;
  /** It was opened at the place where the user had left it. */
  readonly back: boolean;
}

/** What is told of one opening of a VOD: each thing once, and nothing after the user has left. */
export function vodVisit({ id: visit, openedAt, back }: VisitStart) {
  const marked = { clip: 0, hand: 0, highlight: 0 };
  let saved = 0;
  let [hasStarted, hasFailed, hasLeft] = [false, false, false];
  let lastState = '';
  const secondsTo = (now: number) => Math.round(Math.max(0, now - openedAt) / 100) / 10;
  return {
    marked: (by: MarkedBy) => {
      marked[by] += 1;
    },
    unmarked: (by: MarkedBy) => {
      marked[by] = Math.max(0, marked[by] - 1);
    },
    saved: () => {
      saved += 1;
    },
    started: (now: number): VodVisitEvent | null => {
      if (hasStarted || hasLeft) return null;
      hasStarted = true;
      return { name: 'vod_started', visit, seconds: secondsTo(now), back };
    },
    failed: (
      now: number,
      { cause, type, details, status }: PlaybackFailure,
      offline: boolean,
    ): VodVisitEvent | null => {
      if (hasFailed || hasLeft) return null;
      hasFailed = true;
      return {
        name: 'vod_play_failed',
        visit,
        cause,
        error_type: playerCode(type),
        error_details: playerCode(details),
        http_status: httpStatus(status),
        seconds: secondsTo(now),
        started: hasStarted,
        offline,
        back,
      };
    },
    state: (now: VisitNow, left: VodVisitState['left'] = null): VodVisitState | null => {
      if (hasLeft) return null;
      hasLeft = left !== null;
      const state: VodVisitState = {
        name: 'vod_visit',
        visit,
        back,
        started: hasStarted,
        failed: now.failing,
        marked: marked.clip + marked.hand + marked.highlight,
        by_clip: marked.clip,
        by_hand: marked.hand,
        by_highlight: marked.highlight,
        saved,
        saving: Math.max(0, now.saving),
        unsaved: Math.max(0, now.unsaved),
        restored: now.restored,
        clip_length: Math.max(0, Math.round(now.clipLength)),
        left,
      };
      const text = JSON.stringify(state);
      if (text === lastState) return null;
      lastState = text;
      return state;
    },
  };
}
export type VodVisit = ReturnType<typeof vodVisit>;
