import type { FacecamAnalysis, FoundPlace } from '../../../shared/facecams/answer.ts';
import type { Cam } from '../../../shared/project/facecam.ts';
import type { AnalysisConfig } from './rules/analysis-config.ts';

/** What the main process asks of the analysis process, and what is answered, by the request's type. */
export interface FacecamRequests {
  /** Has to come first. */
  init: {
    readonly asks: {
      readonly detector: DetectorModels;
      /** As its file holds it; checked where it is used. */
      readonly rescorer: unknown;
      /** The program. */
      readonly ffmpeg: string;
    };
    readonly answers: object;
  };
  /** Loads the face recogniser. */
  sface: { readonly asks: RecogniserModel; readonly answers: object };
  analyse: {
    readonly asks: { readonly video: string; readonly duration: number; readonly cfg: Partial<AnalysisConfig> };
    readonly answers: { readonly analysis: FacecamAnalysis };
  };
  place: { readonly asks: Moments; readonly answers: { readonly place: FoundPlace } };
  /** The vectors of the faces in some boxes. */
  embed: {
    readonly asks: Moments & { readonly boxes: readonly Cam['box'][] };
    readonly answers: { readonly embeddings: readonly (readonly number[])[] };
  };
  /** The streamer whose faces are most like one in the video; null when there is no face. */
  identify: {
    readonly asks: Moments & { readonly streamers: readonly KnownFaces[] };
    readonly answers: { readonly streamerId: string | null; readonly similarity: number };
  };
  /** Follows some cams through the next piece of a live stream. */
  'live-push': {
    readonly asks: LiveSession & {
      /** The piece, with its header before it where it needs one. */
      readonly files: readonly string[];
      readonly start: number;
      readonly duration: number;
      readonly positions: readonly FollowedCam[];
    };
    readonly answers: object;
  };
  'live-segments': {
    readonly asks: LiveSession & { readonly from: number; readonly to: number };
    /** When the cams show, and how many frames tell it. */
    readonly answers: { readonly segments: readonly LiveStretch[]; readonly samples: number };
  };
  'live-stop': { readonly asks: LiveSession; readonly answers: object };
  /** Whether none of the followed cams shows any more. */
  'live-needs-search': { readonly asks: LiveSession; readonly answers: { readonly needsSearch: boolean } };
}

/** A live stream by its recording; times are seconds on the stream's clock. */
interface LiveSession {
  readonly session: string;
}

export type FollowedCam = Pick<Cam, 'box' | 'kind'>;

export interface LiveStretch {
  readonly start: number;
  readonly end: number;
  readonly cams: readonly FollowedCam[];
}

/** Seconds of a video file. */
interface Moments {
  readonly video: string;
  readonly times: readonly number[];
}

interface KnownFaces {
  readonly id: string;
  readonly refs: readonly (readonly number[])[];
}

/** The shipped detector needs a second network for the points of a face; YuNet finds them itself. */
export type DetectorModels =
  | { readonly kind: 'shipped'; readonly faces: Uint8Array; readonly points: Uint8Array }
  | { readonly kind: 'yunet'; readonly faces: Uint8Array };

export interface RecogniserModel {
  readonly model: Uint8Array;
  /** How the model takes colours: around zero, or as they are. */
  readonly colours: 'centred' | 'plain';
}

export type RequestType = keyof FacecamRequests;
export type RequestBody<Type extends RequestType = RequestType> = {
  [Each in Type]: { readonly type: Each } & FacecamRequests[Each]['asks'];
}[Type];

export type Answer<Type extends RequestType = RequestType> =
  ({ readonly ok: true } & FacecamRequests[Type]['answers']) | { readonly ok: false; readonly error: string };

export interface RequestMessage {
  readonly id: number;
  readonly body: RequestBody;
}

/** One answer for each request, and between them signs that FFmpeg still delivers. */
export type ProcessMessage =
  { readonly id: number; readonly body: Answer } | { readonly id: number; readonly moving: true };
