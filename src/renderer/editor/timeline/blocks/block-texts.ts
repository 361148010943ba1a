/*
 * Words the labels and tooltips of timeline blocks.
 */
import type { FacecamBlock } from '../../../../shared/project/facecam.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import { editorMessages } from '../../words/editor-messages.ts';
import { facecamLayoutMessages } from '../../words/facecam-layout-messages.ts';
import { timelineMessages } from '../timeline-messages.ts';

/**
 * Counted in code points, so an emoji stored as a surrogate pair is not split; a longer text is
 * cut without an ellipsis.
 */
const TEXT_LENGTH = 24;

/** The beginning of a text, as whole letters. */
export const quoted = (text: string) => `“${[...text].slice(0, TEXT_LENGTH).join('')}”`;

export function camsLabel({ cams }: FacecamBlock, t: Translator): string {
  if (cams.length === 0) return t(timelineMessages.noCam);
  return cams.length === 1 ? t(editorMessages.facecam) : t(timelineMessages.camsCount, { count: cams.length });
}

/**
 * A suggested block says only that it was found; its cams and layout are named once it is no
 * longer a suggestion.
 */
export const camsTip = (block: FacecamBlock, t: Translator) =>
  block.suggested
    ? t(timelineMessages.facecamFound)
    : `${camsLabel(block, t)} · ${t(facecamLayoutMessages[block.layout])}`;
