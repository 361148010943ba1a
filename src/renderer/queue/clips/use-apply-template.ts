import { useState } from 'react';
import { facecamChoice, type Template } from '../../../shared/templates/template.ts';
import { explainFailure, failureReason } from '../../../shared/words/failure.ts';
import type { ToastNote } from '../../widgets/toast.tsx';
import { useT } from '../../words/use-t.ts';
import { queueMessages } from '../queue-messages.ts';

/** A template that would take the facecam from some of the clips. */
interface Question {
  readonly clipIds: readonly string[];
  readonly template: Template;
  /** How many of them have one. */
  readonly count: number;
}

/** Puts a template on clips, once the user agrees to the facecams that go with it. New clips take a while. */
export function useApplyTemplate(tell: (note: ToastNote) => void, onApplied: (clipIds: readonly string[]) => void) {
  const t = useT();
  const [isApplying, setIsApplying] = useState(false);
  const [question, setQuestion] = useState<Question | null>(null);

  const reporting = async (work: () => Promise<void>) => {
    setIsApplying(true);
    try {
      await work();
    } catch (error) {
      const text = explainFailure(t, t(queueMessages.templateNotApplied), failureReason(error));
      tell({ key: Date.now(), text, failed: true });
    } finally {
      setIsApplying(false);
    }
  };
  const put = async (clipIds: readonly string[], template: Template) => {
    const worn = await strovia.applyTemplateToClips([...clipIds], template.id);
    tell({ key: Date.now(), text: t(queueMessages.templateApplied, { count: worn.length }) });
    onApplied(worn);
  };

  return {
    question,
    isApplying,
    apply: (clipIds: readonly string[], template: Template) =>
      reporting(async () => {
        const count = facecamChoice(template) === 'without' ? await strovia.clipsWithFacecams([...clipIds]) : 0;
        if (count > 0) setQuestion({ clipIds, template, count });
        else await put(clipIds, template);
      }),
    answer: (isAgreed: boolean) => {
      setQuestion(null);
      if (question && isAgreed) void reporting(() => put(question.clipIds, question.template));
    },
  };
}
