import type { CaptionProgress } from '../../../shared/captions/caption-progress.ts';
import type { CaptionsAnswer } from '../../../shared/captions/captions-answer.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';

/** How captions are to be made, where it is not as last time. */
export interface CaptionsRequest {
  /** They may come from the video's own subtitles. */
  readonly fromVideo?: boolean;
  readonly language?: SpokenLanguage;
  /** A fresh clip gets them by itself: they are no step of the user's. */
  readonly isAutomatic?: true;
}

/** The words of a clip, on their way. */
export interface Hearing {
  /** As it was when its captions were asked for. */
  readonly clip: Project;
  /** That of the new captions. */
  readonly captionsLanguage: SpokenLanguage | null;
  /** The clip has captions already: only what they lack is heard. */
  readonly joins: boolean;
  readonly answer: Promise<CaptionsAnswer>;
  /** Has the clip heard in the same way as it is now. */
  again(clip: Project): Hearing;
  /** Waits for the answer, and hears how far it is. Answers how to leave. */
  follow(onProgress: (progress: CaptionProgress) => void): () => void;
}

/** Why there are no new captions; not every reason is a failure. */
export interface CaptionsError {
  readonly text: string;
  readonly failed: boolean;
}

/** How far the captions are that Strovia makes by itself. */
export interface CaptionTaskFacts {
  /** A clip that was just opened or a template wants these, unless there are some. */
  captionsWanted: CaptionsRequest | null;
  hearing: Hearing | null;
  /** Nothing until the main process tells of some. */
  captionsProgress: CaptionProgress | null;
  captionsError: CaptionsError | null;
  /** These would replace all captions, and the user is asked first. A reset makes them as they were made before. */
  replacingCaptions: { readonly isReset: boolean; readonly request: CaptionsRequest } | null;
}

export const CAPTION_TASK: CaptionTaskFacts = {
  captionsWanted: null,
  hearing: null,
  captionsProgress: null,
  captionsError: null,
  replacingCaptions: null,
};
