import type { ViewerClip } from '../vods/vod-details.ts';
import type { Highlight, HighlightsFinder } from './highlight.ts';
import type { AiWhy } from './usage-events.ts';

/** What the highlights service answers. Times are seconds of the VOD. */

/** The account's weekly hours. */
export interface AllowanceAnswer {
  /** Whether this account has highlights at all. */
  readonly available: boolean;
  readonly secondsLeft?: number;
  readonly hoursLeft: number;
  /** In ms since 1970. */
  readonly resetsAt: number;
  readonly unlimited?: boolean;
  readonly hoursPerWeek?: number;
  /** There when lists can be made from the clips of viewers. */
  readonly freeAt?: number | null;
  readonly paused: boolean;
}

export interface FoundHighlight extends Highlight {
  readonly score: number;
}

export interface HighlightList {
  readonly highlights: readonly FoundHighlight[];
  /** How much of the VOD it covers. */
  readonly seconds: number;
  /** Made while the broadcast went on. */
  readonly growing?: boolean;
  readonly finder?: HighlightsFinder;
  readonly rough?: boolean;
  readonly language?: string;
}

/** What this computer is to send. */
export interface SendOrder {
  /** Numbers of parts, from 0. */
  readonly parts: readonly number[];
  /** Moments whose pictures are wanted. */
  readonly pictures: readonly number[];
  /** The stretch to work on. */
  readonly from?: number;
  readonly until?: number;
  /** What is spoken. */
  readonly language?: string;
}

export interface MoreAnswer {
  /** It waits for a computer. */
  readonly open?: boolean;
  readonly progress: number;
  /** null: another computer sends. */
  readonly send?: SendOrder | null;
}

export type JobStateAnswer =
  | { readonly phase: 'none'; readonly found?: boolean }
  | { readonly phase: 'failed' }
  | {
      readonly phase: 'done';
      readonly result: HighlightList;
      readonly more?: MoreAnswer | null;
      /** The list should be made again. */
      readonly again?: boolean;
    }
  | ({ readonly phase: 'preparing' | 'finding' } & MoreAnswer);

export type ClaimAnswer =
  | { readonly answer: 'saved'; readonly result: HighlightList }
  | {
      readonly answer: 'limit';
      /** "hours": too few are left. */
      readonly limit: string;
      readonly hoursNeeded?: number;
      readonly allowance: AllowanceAnswer;
    }
  | { readonly answer: 'unavailable' }
  | { readonly answer: 'wait'; readonly progress: number }
  | { readonly answer: 'send'; readonly send: SendOrder; readonly progress: number };

export type HandBackAnswer =
  { readonly answer: 'wait'; readonly progress: number } | { readonly answer: 'none'; readonly because: string };

export interface FailedAnswer {
  readonly answer: string;
  readonly allowance: AllowanceAnswer;
}

export type ListingAnswer =
  | { readonly listing: 'listing'; readonly progress: number }
  | {
      readonly listing: 'done';
      readonly clips: number;
      readonly clipsPerHour: number;
      /** They are enough for a list. */
      readonly free: boolean;
      readonly ms: number;
      readonly pages: number;
      readonly viewerClips?: readonly ViewerClip[];
    }
  | { readonly listing: 'failed'; readonly why: AiWhy; readonly ms: number; readonly pages: number };

export type ClipsAnswer =
  | { readonly answer: 'listing' | 'wait'; readonly progress: number }
  | { readonly answer: 'saved' | 'rough'; readonly result: HighlightList }
  | { readonly answer: 'unavailable' }
  | { readonly answer: 'few'; readonly hours?: unknown };

/** The texts for each style, with all their emojis and hashtags: other choices are made from them here. */
export interface WrittenCaptions {
  readonly short?: readonly string[];
  readonly detailed?: readonly string[];
}

export type CaptionAnswer =
  | { readonly phase: 'captioning'; readonly id: string }
  | {
      readonly phase: 'done';
      readonly caption: string;
      readonly choices?: readonly string[];
      readonly written?: WrittenCaptions;
    }
  | { readonly phase: 'limit'; readonly limit: string }
  | { readonly phase: 'unavailable' | 'failed' };
