/*
 * Turns a Block into a text for the user. An object carries a failure reason, which is explained
 * after the words for a failed save; a string is itself the key of a message.
 */
import { explainFailure } from '../../../../shared/words/failure.ts';
import type { Translator } from '../../../../shared/words/translator.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { liveMessages } from '../live-messages.ts';
import { clipMessages } from './clip-messages.ts';
import type { Block } from './what-blocks.ts';

/** Says why nothing can be clipped. */
export function blockText(block: Block, seconds: number, t: Translator): string {
  if (typeof block === 'object') return explainFailure(t, t(clipMessages.saveFailed), block.failure);
  // The duration goes along whichever message is chosen, so a text can name the clip length
  // without a case of its own here.
  return t(liveMessages[block], { duration: captureText(seconds, t) });
}
