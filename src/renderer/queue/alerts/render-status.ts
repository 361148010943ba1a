import { outputFileName } from '../../../shared/queue/output-name.ts';
import type { QueueDocument, QueueJob, SourceProblem } from '../../../shared/queue/queue-document.ts';
import { waitingEtas } from '../../../shared/queue/time-left.ts';
import type { FailureReason } from '../../../shared/words/failure.ts';

interface RenderFile {
  key: string;
  groupId: string | null;
  name: string;
  /** null until it is written. */
  path: string | null;
}

export interface RenderStatus {
  /** "gone": all its jobs have left the queue. */
  state: 'pending' | 'done' | 'failed' | 'gone';
  stage: 'preparing' | 'waiting' | 'encoding' | 'writing';
  percent: number;
  /** Seconds until all is done; null when nobody can tell. */
  left: number | null;
  /** Bytes of the largest file. */
  size: number;
  files: RenderFile[];
  failure: FailureReason | null;
  problem: SourceProblem | null;
  /** The jobs to try again. */
  failed: string[];
}

/** Of a render that came to nothing before it had a job. */
export const NEVER_QUEUED: RenderStatus = {
  state: 'failed',
  stage: 'preparing',
  percent: 0,
  left: null,
  size: 0,
  files: [],
  failure: null,
  problem: null,
  failed: [],
};

const goesOn = ({ status }: QueueJob) => status === 'waiting' || status === 'rendering';

/** How the jobs of one render stand together; without ids they are still being made. */
export function renderStatus(ids: readonly string[] | null, queue: QueueDocument | null, now: number): RenderStatus {
  // The queue puts each behind the others once it is finished; here the files keep their order.
  const jobs = (ids ?? []).flatMap((id) => queue?.jobs.find((job) => job.id === id) ?? []);
  const failed = jobs.filter(({ status }) => status === 'failed');
  const state = stateOf(ids, queue, jobs);
  return {
    state,
    stage: stageOf(ids, jobs),
    percent: state === 'pending' ? percentOf(jobs) : 100,
    left: queue && secondsLeft(jobs, queue, now),
    size: Math.max(0, ...jobs.map(({ size }) => size ?? 0)),
    files: jobs.flatMap(filesOf),
    failure: failed.find(({ failure }) => failure)?.failure ?? null,
    problem: failed.find(({ problem }) => problem)?.problem ?? null,
    failed: failed.map(({ id }) => id),
  };
}

function stateOf(ids: readonly string[] | null, queue: QueueDocument | null, jobs: QueueJob[]): RenderStatus['state'] {
  if (ids === null || queue === null || jobs.some(goesOn)) return 'pending';
  if (jobs.length === 0) return 'gone';
  return jobs.some(({ status }) => status === 'failed') ? 'failed' : 'done';
}

function stageOf(ids: readonly string[] | null, jobs: QueueJob[]): RenderStatus['stage'] {
  if (ids === null) return 'preparing';
  const current = jobs.find(({ status }) => status === 'rendering');
  if (!current) return 'waiting';
  if (current.stage === 'prepare') return 'preparing';
  return current.stage === 'write' ? 'writing' : 'encoding';
}

/** Long videos count for more. */
function percentOf(jobs: QueueJob[]): number {
  const shareDone = ({ status, progress }: QueueJob) => (status === 'done' ? 1 : status === 'rendering' ? progress : 0);
  const length = jobs.reduce((sum, { duration }) => sum + duration, 0);
  const done = jobs.reduce((sum, job) => sum + job.duration * shareDone(job), 0);
  return length > 0 ? Math.round((done / length) * 100) : 0;
}

function secondsLeft(jobs: QueueJob[], queue: QueueDocument, now: number): number | null {
  const waits = waitingEtas(queue, now);
  const left = jobs
    .filter(goesOn)
    .map((job) => (job.status === 'rendering' ? job.remaining : queue.paused ? null : (waits.get(job.id) ?? null)));
  const known = left.filter((seconds) => seconds !== null);
  return known.length > 0 && known.length === left.length ? Math.max(...known) : null;
}

function filesOf({ id, title, destinations, outputs }: QueueJob): RenderFile[] {
  return destinations.map(({ groupId, name, file }, index) => {
    const path = file ?? outputs[index] ?? null;
    const fileName = path?.split(/[/\\]/).at(-1) ?? outputFileName(name ?? title);
    return { key: `${id}:${index}`, groupId, name: fileName, path };
  });
}
