import { explainFailure } from '../../../../shared/words/failure.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import { viewerMessages } from '../../../words/viewer-messages.ts';
import { captureText } from '../../clipping/capture-text.ts';
import type { Block } from './what-blocks.ts';

/** Says why nothing can be clipped. */
export function blockText(block: Block, seconds: number, t: Translator): string {
  if (typeof block === 'object') return explainFailure(t, t(viewerMessages.saveFailed), block.failure);
  return t(viewerMessages[block], { duration: captureText(seconds, t) });
}
