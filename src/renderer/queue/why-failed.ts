import type { QueueJob } from '../../shared/queue/queue-document.ts';
import { failureSentence } from '../../shared/words/failure.ts';
import type { Translator } from '../../shared/words/translator.ts';
import { commonMessages } from '../words/common-messages.ts';

/** What the user can do about a render that failed, as far as anybody knows. */
export function whyFailed({ failure, problem }: Pick<QueueJob, 'failure' | 'problem'>, t: Translator): string {
  if (problem) {
    const count = problem.names.length;
    const sentences =
      problem.kind === 'missing'
        ? `${t(commonMessages.filesMissing, { count })}. ${t(commonMessages.findToRender, { count })}`
        : t(commonMessages.videoUnreadable);
    return `${problem.names.join(', ')} – ${sentences}`;
  }
  const sentence = failureSentence(failure);
  return sentence ? t(sentence) : '';
}
