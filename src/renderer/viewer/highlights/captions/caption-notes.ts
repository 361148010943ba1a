/*
 * Picks the text for a caption without words: by its status, or the general clip note where the
 * status gives no reason.
 */
import type { Message } from '../../../../shared/words/message.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import { highlightMessages } from '../highlight-messages.ts';
import type { CaptionHandle } from './caption-handle.ts';

/**
 * Partial, since 'done' has no entry: it falls through to the clip note, as does an edited caption
 * in whatever status.
 */
const WHY_NONE: Partial<Record<CaptionHandle['status'], Message>> = {
  waiting: highlightMessages.writingCaption,
  writing: highlightMessages.writingCaption,
  failed: highlightMessages.captionFailed,
  limit: highlightMessages.noCaptionsLeft,
};

/** What stands where there are no words. */
export const noCaptionText = ({ status, isEdited }: CaptionHandle): Message =>
  (isEdited ? undefined : WHY_NONE[status]) ?? viewerMessages.clipNote;
