import type { QueueJob } from '../../../shared/queue/queue-document.ts';
import type { ToolsStatus } from '../../../shared/system/tools-status.ts';
import type { Translator } from '../../../shared/words/translator.ts';
import { toolsWait } from '../../frame/tools-wait.ts';

const SLOW_MS = 10_000;

/** What holds up a job that has been getting ready for long, when it is the download of the tools. */
export function preparingReason(
  { status, stage, startedAt }: Pick<QueueJob, 'status' | 'stage' | 'startedAt'>,
  now: number,
  tools: ToolsStatus | null,
  t: Translator,
): string | null {
  const isSlow = status === 'rendering' && stage === 'prepare' && startedAt !== null && now - startedAt >= SLOW_MS;
  return isSlow ? toolsWait(t, tools) : null;
}
