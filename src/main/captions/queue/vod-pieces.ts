import { modelForLanguage } from '../../../shared/captions/speech-models.ts';
import type { CaptionWord } from '../../../shared/project/caption.ts';
import type { SpokenLanguage } from '../../../shared/project/spoken-languages.ts';
import type { TranscriptionModel } from '../../../shared/settings/choices.ts';
import { hearVodPiece } from '../hearing/hear-vod-piece.ts';
import { captionsQueue } from './captions-queue.ts';

/**
 * The words of a piece of a past broadcast, in seconds from its first sample; there are 16,000 in a second. A piece makes
 * way for captions that somebody waits for, and is heard after them.
 */
export async function transcribeVodPiece(
  samples: Int16Array,
  model: TranscriptionModel,
  signal: AbortSignal,
  language: SpokenLanguage = 'en',
  onStart?: () => void,
): Promise<readonly CaptionWord[]> {
  const piece = { samples, model: modelForLanguage(model, language), language, onStart };
  for (;;) {
    signal.throwIfAborted();
    if (captionsQueue.isClosed()) throw new Error('Strovia is quitting');
    const job = captionsQueue.add('wanted', (jobSignal) => hearVodPiece(piece, jobSignal));
    signal.addEventListener('abort', job.cancel);
    const words = await job.answer.finally(() => signal.removeEventListener('abort', job.cancel));
    if (words) return words;
  }
}
