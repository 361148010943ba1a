import type { HighlightsState } from '../../../../shared/highlights/highlights-state.ts';
import { clamp01 } from '../../../../shared/highlights/progress.ts';
import { hoursLeftShown, weekHours } from './weekly-hours.ts';

/** The search is on. */
export interface WorkingBox {
  readonly kind: 'working';
  /** It is worked out whether the VOD costs hours. */
  readonly checking: boolean;
  /** How much is here of what has to be downloaded first, from 0 to 1; else null. */
  readonly setup: number | null;
  /** Nothing is known of how far it is. */
  readonly waiting: boolean;
  /** This computer prepares the VOD. */
  readonly own: boolean;
  /** The list is made from viewers' clips. */
  readonly free: boolean;
  /** The list is found, and its captions are being written. */
  readonly captions: boolean;
  /** From 0 to 1. */
  readonly progress: number;
  /** The week's hours, where few are left. */
  readonly hoursLeft: number | null;
}

/** What a search shows of itself while there is no list, and no offer to begin. */
export type SearchBox =
  | WorkingBox
  | { readonly kind: 'limit'; readonly resetsAt: number | null; readonly perWeek: number }
  | { readonly kind: 'failed'; readonly offline: boolean }
  | { readonly kind: 'stopped' };

const idle = {
  kind: 'working',
  checking: false,
  setup: null,
  waiting: false,
  own: false,
  free: false,
  captions: false,
  progress: 0,
  hoursLeft: null,
} satisfies WorkingBox;

/** `pushed`: the main process told it by itself. A job that was only just asked for shows no turn that it waits for. */
export function searchBox(state: HighlightsState | null, pushed: boolean): SearchBox | null {
  if (!state || state.phase === 'off' || state.phase === 'ready') return null;
  const { phase, hours } = state;
  if (phase === 'limit') return { kind: 'limit', resetsAt: hours?.resetsAt ?? null, perWeek: weekHours(hours) };
  if (phase === 'stopped') return { kind: 'stopped' };
  if (!hours) return null;
  if (phase === 'failed') return { kind: 'failed', offline: state.failure === 'offline' };
  if (phase === 'checking') {
    return { ...idle, checking: true, waiting: state.progress <= 0, progress: clamp01(state.progress) };
  }
  const work = phase === 'done' ? state.more : state;
  if (!work) return null;
  const progress = clamp01(work.progress);
  const captions = phase === 'processing' && state.captions !== undefined;
  if ((phase === 'processing' || phase === 'finding') && state.free) return { ...idle, free: true, captions, progress };
  const hoursLeft = hoursLeftShown(hours);
  if (work.phase !== 'waiting') return { ...idle, captions, own: work.phase === 'processing', progress, hoursLeft };
  const setup = work.setup === undefined ? null : clamp01(work.setup);
  return { ...idle, setup, waiting: setup !== null || pushed, hoursLeft };
}

/** How far the search really is; null while there is no measure of it. */
export const searchProgress = (box: SearchBox | null): number | null =>
  box?.kind === 'working' && !box.waiting && box.setup === null && !box.checking ? clamp01(box.progress) : null;

/** Whether the state says enough to be shown. */
export function isAnswered(state: HighlightsState | null): boolean {
  if (!state) return false;
  if (state.phase === 'off' || !('progress' in state)) return true;
  return state.hours !== null;
}

/** Nothing more is being looked through. */
export const endsTheRun = (state: HighlightsState): boolean =>
  state.phase === 'done' && (!state.more || state.more.phase === 'waiting');
