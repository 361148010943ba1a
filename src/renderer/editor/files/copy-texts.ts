import type { Message } from '../../../shared/words/message.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { copyMessages } from './copy-messages.ts';

/** What is said of a copy that is made of a video, or of a sound. */
export const COPY_TEXTS = {
  video: {
    making: commonMessages.gettingVideoReady,
    percent: copyMessages.gettingVideoReadyPercent,
    failed: copyMessages.videoNotReady,
  },
  audio: {
    making: copyMessages.gettingSoundReady,
    percent: copyMessages.gettingSoundReadyPercent,
    failed: copyMessages.soundNotReady,
  },
} satisfies Record<string, Record<string, Message>>;

export const copyKind = (kind: string): keyof typeof COPY_TEXTS => (kind === 'audio' ? 'audio' : 'video');
