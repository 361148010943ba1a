import type { CaptionChoice, CaptionStyle } from '../../../shared/highlights/caption-choice.ts';
import type { CaptionProgress, DoneCaption } from '../../../shared/highlights/highlight-caption.ts';
import type { DoneState } from '../../../shared/highlights/highlights-state.ts';
import type { FoundHighlight, WrittenCaptions } from '../../../shared/highlights/service-answers.ts';
import type { VodSegments } from '../decoding/vod-segments.ts';
import type { Jpeg } from '../pictures/mosaics.ts';

/** A caption with all that the service wrote for it, which never leaves this process. */
export type KeptCaption = CaptionProgress & { readonly written?: WrittenCaptions };
export type KeptDoneCaption = DoneCaption & { readonly written?: WrittenCaptions };

/** The captions of a list. Highlights go by their places in it. */
export interface JobCaptions {
  highlights: readonly FoundHighlight[];
  readonly list: KeptCaption[];
  /** Places that wait for a request, in their order. */
  queue: number[];
  readonly asking: Set<number>;
  /** What the page wants first. */
  wanted: readonly number[];
  /** Pictures out of the kept frames; null where they show nothing of the highlight. */
  readonly pictures: Map<number, Promise<Jpeg | null>>;
  /** The whole VOD, for pictures that must be fetched. */
  segments: Promise<VodSegments> | null;
  /** The account has no captions left until then, in ms since 1970. */
  limited: { readonly limit: string; readonly until: number } | null;
  /** Asked again by the user. */
  readonly byHand: Set<number>;
  /** Until then somebody else may still send the pictures, in ms since 1970. */
  graceUntil: number;
  stop: AbortController;
  /** Another list has come. */
  replaced: boolean;
  /** The last result that was reported of each. */
  readonly reported: Map<number, string>;
  /** Highlights with a style of their own. */
  readonly styles: Map<number, CaptionStyle>;
  /** The choice that the service knows of each. */
  readonly told: Map<number, CaptionChoice>;
  telling: boolean;
  tellAgain: boolean;
}

/** A list that is found waits for the captions of its first highlights. Times are in ms since 1970. */
export interface CaptionsWait {
  of: readonly number[];
  readonly started: number;
  since: number;
  last: number;
  ready: number;
  /** What shows at the end. */
  shown: DoneState;
  readonly free: boolean;
  readonly here: boolean;
  timer: NodeJS.Timeout | undefined;
}
