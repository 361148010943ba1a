import type { CaptionChoice } from '../../../shared/highlights/caption-choice.ts';
import type { HighlightCaption } from '../../../shared/highlights/highlight-caption.ts';
import type { HighlightsState } from '../../../shared/highlights/highlights-state.ts';
import { CAPTIONS_WAIT_MOST_MS } from '../../../shared/highlights/limits.ts';
import type { HighlightUsageEvent } from '../../../shared/highlights/usage-events.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { HighlightsApi } from '../client/highlights-api.ts';
import type { decodeVod } from '../decoding/decode-vod.ts';
import type { readVodSegments } from '../decoding/vod-segments.ts';
import type { VodSource } from '../decoding/vod-source.ts';
import type { clipFromVod, pictureFromKept, pictureFromVod } from '../pictures/mosaics.ts';
import type { HighlightsVod } from './highlights-vod.ts';
import type { HighlightsJob } from './job.ts';
import type { ViewerClipsListings } from './viewer-clips-listing.ts';
import type { WorkingTurn } from './working-turn.ts';

/** How the speech in a VOD is heard. */
export interface Speech {
  /** What the service is told of the model. */
  readonly words: 'large' | 'small';
  /** "whisper.cpp ggml-small-q5_1", for what is spoken. */
  readonly modelFor: (language: SpokenLanguage) => string;
  /** The words, in seconds from the first sample. */
  readonly hear: (
    samples: Int16Array,
    signal: AbortSignal,
    language: SpokenLanguage,
    onStart?: () => void,
  ) => Promise<readonly CaptionWord[]>;
}

export interface SpeechOptions {
  /** For a claim, the best model counts that this computer can take; else the one that captions use. */
  readonly forClaim: boolean;
  /** Hears how much of a model is here, from 0 to 1. Without it none is waited for. */
  readonly setup?: (share: number) => void;
}

/** In ms, but for the last one. */
export const WAITS = {
  /** Between two looks at what somebody else does, at what the service makes of our own parts, and at a claim of ours. */
  follow: 5000,
  own: 3000,
  keep: 30_000,
  listing: 500,
  /** A stopped job stays where it was for so long. */
  hold: 15 * 60_000,
  /** A list that is found waits for its first captions for so long. */
  captions: CAPTIONS_WAIT_MOST_MS,
  caption: 180_000,
  handBack: 15_000,
  hearAgain: 5000,
  /** Seconds of the VOD that are fetched before they are heard. */
  fetchAhead: 7200,
};

/** What the jobs work with. */
export interface Workshop {
  readonly jobs: Map<HighlightsKey, HighlightsJob>;
  readonly turn: WorkingTurn;
  readonly listings: ViewerClipsListings;
  readonly api: HighlightsApi;
  readonly media: {
    readonly readSegments: typeof readVodSegments;
    readonly decode: typeof decodeVod;
    readonly pictureFromKept: typeof pictureFromKept;
    readonly pictureFromVod: typeof pictureFromVod;
    readonly clipFromVod: typeof clipFromVod;
  };
  /** Fails with what is missing. */
  readonly speech: (signal: AbortSignal, options: SpeechOptions) => Promise<Speech>;
  /** Where the VOD is now; null when nobody can say. */
  readonly lookAgain: (vod: HighlightsVod, signal: AbortSignal) => Promise<VodSource | null>;
  readonly makeFolder: (prefix: string) => Promise<string>;
  readonly holdAwake: () => () => void;
  /** The VODs that the user stopped. */
  readonly stopped: {
    readonly has: (key: HighlightsKey) => boolean;
    readonly add: (key: HighlightsKey) => void;
    readonly delete: (key: HighlightsKey) => void;
  };
  readonly publish: (job: HighlightsJob, state: HighlightsState) => void;
  readonly publishCaptions: (key: HighlightsKey, captions: readonly HighlightCaption[]) => void;
  readonly captionChoice: () => CaptionChoice;
  readonly report: (key: HighlightsKey, event: HighlightUsageEvent) => void;
  readonly waits: typeof WAITS;
}
