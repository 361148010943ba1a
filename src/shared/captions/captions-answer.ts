import type { CaptionWord } from '../project/caption.ts';
import type { SpokenLanguage } from '../project/spoken-languages.ts';
import type { TranscriptionModel } from '../settings/choices.ts';
import type { FailureReason } from '../words/failure.ts';

/** The words came from the video's own captions on YouTube: from its subtitles, or from what YouTube heard itself. */
export type YoutubeCaptionsModel = 'youtube-subtitles' | 'youtube';

export const isFromVideo = (captionsModel: string | null): captionsModel is YoutubeCaptionsModel =>
  captionsModel === 'youtube-subtitles' || captionsModel === 'youtube';

/** What is said in a project, on its timeline. */
export interface HeardCaptions {
  readonly ok: true;
  readonly words: CaptionWord[];
  readonly model: TranscriptionModel | YoutubeCaptionsModel;
  /** null when nobody knows. */
  readonly language: SpokenLanguage | null;
  /** Of the hearing, when the words were not there yet. */
  readonly workSeconds?: number;
  readonly graphicsCard?: boolean;
}

/** "model": the speech model could not be downloaded. */
export interface NoCaptions {
  readonly ok: false;
  readonly reason: 'no-audio' | 'model' | 'failed';
  readonly failure?: FailureReason;
}

export type CaptionsAnswer = HeardCaptions | NoCaptions;
