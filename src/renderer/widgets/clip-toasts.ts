import { explainFailure, failureReason } from '../../shared/words/failure.ts';
import type { Translator } from '../../shared/words/translator.ts';
import { commonMessages } from '../words/common-messages.ts';
import type { ToastNote } from './toast.tsx';

export const unreadableVideoToast = (t: Translator): ToastNote => ({
  key: Date.now(),
  text: t(commonMessages.videoUnreadable),
  failed: true,
});

export const clipNotOpenedToast = (t: Translator, error: unknown): ToastNote => ({
  key: Date.now(),
  text: explainFailure(t, t(commonMessages.clipNotOpened), failureReason(error)),
  failed: true,
});
