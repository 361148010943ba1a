import type { HighlightsKey } from '../links/vod-ids.ts';
import type { Highlight, HighlightsFinder } from './highlight.ts';

/** What the account may still have looked through this week. */
export interface WeeklyHours {
  readonly left: number;
  /** When they come back, in ms since 1970. */
  readonly resetsAt: number;
  readonly unlimited?: true;
  readonly perWeek: number;
}

/** What Find would look through. */
export interface HighlightOffer {
  /** 0, or where the list that shows already ends. */
  readonly from: number;
  /** The length of the VOD now. */
  readonly seconds: number;
  /** The broadcast still goes on. */
  readonly growing: boolean;
  /**
   * "checking": the viewers' clips are being counted, and the offer may still change. "free": a list can be made from
   * them. "saved": the service has a list already. None: it costs weekly hours.
   */
  readonly way?: 'checking' | 'free' | 'saved';
}

/** A list that is found and waits for its first captions. Times are in ms since 1970. */
export interface CaptionsWaited {
  readonly ready: number;
  readonly of: number;
  readonly started: number;
  /** As `started`, but later by as long as the job was stopped in between. */
  readonly since: number;
  /** When `ready` last grew. */
  readonly last: number;
  /** This computer prepared the VOD. */
  readonly here?: true;
}

/** More of a VOD is being looked through while its first list shows. */
export interface MoreHighlights {
  readonly phase: 'waiting' | 'processing' | 'finding';
  readonly progress: number;
  readonly setup?: number;
}

interface Told {
  /** null until the service has told them. */
  readonly hours: WeeklyHours | null;
}
interface Progressing extends Told {
  /** From 0 to 1; it never falls within a phase. */
  readonly progress: number;
}

interface WaitingState extends Progressing {
  readonly phase: 'waiting';
  /** How much of the large speech model is here, from 0 to 1, while it is waited for. */
  readonly setup?: number;
}
/** The service counts the viewers' clips. */
interface CheckingState extends Progressing {
  readonly phase: 'checking';
}
interface ReadyState extends Told {
  readonly phase: 'ready';
  readonly offer: HighlightOffer;
}
/** The service looks through what it was sent. */
interface FindingState extends Progressing {
  readonly phase: 'finding';
  /** In seconds. */
  readonly left?: number;
  /** The list is made from viewers' clips. */
  readonly free?: true;
}
/** This computer prepares the VOD; with `captions`, the list is found and waits for them. */
export interface ProcessingState extends Progressing {
  readonly phase: 'processing';
  /** In seconds. */
  readonly left?: number;
  readonly captions?: CaptionsWaited;
  readonly free?: true;
}
export interface DoneState extends Told {
  readonly phase: 'done';
  readonly highlights: readonly Highlight[];
  /** Up to which second, for a list that was made while the broadcast went on. */
  readonly covers?: number;
  readonly finder?: HighlightsFinder;
  /** Made from few clips, or none that is sure: it has no captions. */
  readonly rough?: true;
  /** What is spoken. */
  readonly language?: string;
  readonly more?: MoreHighlights;
  /** The rest of the VOD can be looked through. */
  readonly offer?: HighlightOffer;
  /** How long the list waited for captions, and for how many. */
  readonly waited?: { readonly ms: number; readonly ready: number; readonly of: number };
}
interface LimitState extends Told {
  readonly phase: 'limit';
  /** "hours", or another word of the service's. */
  readonly limit: string;
  readonly hoursNeeded: number | null;
}
interface StoppedState extends Told {
  readonly phase: 'stopped';
}
export const HIGHLIGHT_FAILURES = ['offline', 'gone', 'error'] as const;
interface FailedState extends Told {
  readonly phase: 'failed';
  readonly failure: (typeof HIGHLIGHT_FAILURES)[number];
}

type WorkingState = WaitingState | CheckingState | FindingState | ProcessingState;

/** How far the highlights of a VOD are. */
export type HighlightsState =
  { readonly phase: 'off' } | WorkingState | ReadyState | DoneState | LimitState | StoppedState | FailedState;

export interface HighlightsChange {
  readonly key: HighlightsKey;
  readonly state: HighlightsState;
}

const WORKING: ReadonlySet<HighlightsState['phase']> = new Set(['waiting', 'checking', 'finding', 'processing']);
export const isWorking = (state: HighlightsState): state is WorkingState => WORKING.has(state.phase);
