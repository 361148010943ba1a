import type { FacecamBlock } from '../../../../shared/project/facecam.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import { editorMessages } from '../../editor-messages.ts';

const TEXT_LENGTH = 24;

/** The beginning of a text, as whole letters. */
export const quoted = (text: string) => `“${[...text].slice(0, TEXT_LENGTH).join('')}”`;

export function camsLabel({ cams }: FacecamBlock, t: Translator): string {
  if (cams.length === 0) return t(editorMessages.noCam);
  return cams.length === 1 ? t(editorMessages.facecam) : t(editorMessages.camsCount, { count: cams.length });
}

export const camsTip = (block: FacecamBlock, t: Translator) =>
  block.suggested ? t(editorMessages.facecamFound) : `${camsLabel(block, t)} · ${t(editorMessages[block.layout])}`;
