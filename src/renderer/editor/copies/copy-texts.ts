import type { Message } from '../../../shared/words/message.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { editorMessages } from '../editor-messages.ts';

/** What is said of a copy that is made of a video, or of a sound. */
export const COPY_TEXTS = {
  video: {
    making: commonMessages.gettingVideoReady,
    percent: editorMessages.gettingVideoReadyPercent,
    failed: editorMessages.videoNotReady,
  },
  audio: {
    making: editorMessages.gettingSoundReady,
    percent: editorMessages.gettingSoundReadyPercent,
    failed: editorMessages.soundNotReady,
  },
} satisfies Record<string, Record<string, Message>>;

export const copyKind = (kind: string): keyof typeof COPY_TEXTS => (kind === 'audio' ? 'audio' : 'video');
