import type { QueueJob } from '../../../shared/queue/queue-document.ts';
import type { ToolsStatus } from '../../../shared/system/tools-status.ts';
import type { Message } from '../../../shared/words/message.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { formatAgo, formatSeconds } from '../../frame/display-formats.ts';
import { preparingReason } from '../jobs/preparing-reason.ts';
import { type PlacedFile, partlySaved } from '../partly-saved.ts';
import { queueMessages } from '../queue-messages.ts';
import { whyFailed } from '../why-failed.ts';

interface JobState {
  title: string;
  /** How it gets on, or what there is to do about it. */
  detail: string;
  /** The state in a word, with its time. */
  line: string;
  percent: number;
}

const STAGE_TITLES: Readonly<Record<NonNullable<QueueJob['stage']>, Message>> = {
  prepare: queueMessages.preparing,
  encode: queueMessages.encodingVideo,
  write: queueMessages.writingFiles,
};

/** How a job stands, in words. */
export function jobState(
  job: QueueJob,
  placed: readonly PlacedFile[],
  now: number,
  tools: ToolsStatus | null,
  t: Translator,
): JobState {
  const { startedAt, finishedAt } = job;
  switch (job.status) {
    case 'waiting':
      return {
        title: t(queueMessages.waitingEncoder),
        detail: t(queueMessages.queued),
        line: t(queueMessages.queued),
        percent: 0,
      };
    case 'rendering':
      return {
        title: t(STAGE_TITLES[job.stage ?? 'prepare']),
        detail: preparingReason(job, now, tools, t) ?? pace(job, t),
        line: startedAt
          ? t(queueMessages.startedAgo, { time: formatAgo(startedAt, now, t) })
          : t(queueMessages.started),
        percent: Math.round(job.progress * 100),
      };
    case 'done': {
      const ago = finishedAt ? formatAgo(finishedAt, now, t) : '';
      return {
        title: t(queueMessages.renderComplete),
        detail: ago,
        line: ago ? t(queueMessages.finishedAgo, { time: ago }) : t(queueMessages.finished),
        percent: 100,
      };
    }
    case 'failed': {
      const partly = partlySaved(placed, t);
      return {
        title: partly?.title ?? t(queueMessages.renderFailed),
        detail: [partly?.missing, whyFailed(job, t)].filter(Boolean).join('. '),
        line: t(queueMessages.failed),
        percent: 0,
      };
    }
  }
}

function pace({ fps, remaining }: QueueJob, t: Translator): string {
  const speed = fps ? `${Math.round(fps)} fps` : null;
  const left =
    remaining === null ? null : t(queueMessages.durationRemaining, { duration: formatSeconds(remaining, t) });
  return [speed, left].filter(Boolean).join(' · ');
}
