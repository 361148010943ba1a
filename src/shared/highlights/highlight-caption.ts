import type { HighlightsKey } from '../links/vod-ids.ts';
import type { CaptionChoice, CaptionStyle } from './caption-choice.ts';

export interface DoneCaption {
  readonly status: 'done';
  /** The takes to pick from: at least one, which may be empty. */
  readonly texts: readonly string[];
  /** What they were written for. */
  readonly choice: CaptionChoice;
}

/** How far the caption of a highlight is. "off": there is none to be had. */
export type CaptionProgress =
  | { readonly status: 'waiting' | 'writing' | 'off' | 'failed' }
  | DoneCaption
  /** A limit of the account: "captions", "paused" or another word of the service's. */
  | { readonly status: 'limit'; readonly limit: string };

/** The style is there when the highlight has one of its own. */
export type HighlightCaption = CaptionProgress & { readonly style?: CaptionStyle };

/** The captions of a VOD's highlights, in the order of its list. */
export interface CaptionsChange {
  readonly key: HighlightsKey;
  readonly captions: readonly HighlightCaption[];
}

/** Nothing more comes by itself. */
export const captionSettled = ({ status }: CaptionProgress): boolean => status !== 'waiting' && status !== 'writing';
