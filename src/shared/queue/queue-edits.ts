import { clamp } from '../clamp.ts';
import { backToWaiting, type QueueDocument, type QueueJob, withoutEdit } from './queue-document.ts';

const FINISHED_JOBS_MAX = 100;

const isFinished = ({ status }: QueueJob) => status === 'done' || status === 'failed';
const isWaiting = ({ status }: QueueJob) => status === 'waiting';

export function nextWaitingJob({ jobs }: QueueDocument): QueueJob | undefined {
  return jobs.find(isWaiting);
}

export function patchJob(queue: QueueDocument, id: string, fields: Partial<QueueJob>): QueueDocument {
  return { ...queue, jobs: queue.jobs.map((job) => (job.id === id ? { ...job, ...fields } : job)) };
}

export function removeJob(queue: QueueDocument, id: string): QueueDocument {
  return { ...queue, jobs: queue.jobs.filter((job) => job.id !== id) };
}

/** Moves a waiting job to a place among the waiting ones; all other jobs stay where they are. */
export function moveJob(queue: QueueDocument, id: string, index: number): QueueDocument {
  const waiting = queue.jobs.filter(isWaiting);
  const moved = waiting.find((job) => job.id === id);
  if (!moved) return queue;
  const order = waiting.filter((job) => job !== moved);
  order.splice(clamp(Math.trunc(index), 0, order.length), 0, moved);
  return { ...queue, jobs: queue.jobs.map((job) => (isWaiting(job) ? (order.shift() ?? job) : job)) };
}

/** Puts a job between the unfinished and the finished ones. */
function behindUnfinished(queue: QueueDocument, job: QueueJob): QueueDocument {
  const others = queue.jobs.filter(({ id }) => id !== job.id);
  const finished = others.filter(isFinished);
  return { ...queue, jobs: [...others.filter((other) => !isFinished(other)), job, ...finished] };
}

/** Ends a job. Only the latest finished jobs are kept. */
export function finishJob(queue: QueueDocument, id: string, fields: Partial<QueueJob>): QueueDocument {
  const job = queue.jobs.find((each) => each.id === id);
  if (!job) return queue;
  const next = behindUnfinished(queue, withoutEdit({ ...job, ...fields }));
  const unfinished = next.jobs.filter((each) => !isFinished(each));
  return { ...next, jobs: next.jobs.slice(0, unfinished.length + FINISHED_JOBS_MAX) };
}

export function retryJob(queue: QueueDocument, id: string): QueueDocument {
  const job = queue.jobs.find((each) => each.id === id);
  if (job?.status !== 'failed') return queue;
  const cleared = { encoder: null, copied: false, finishedAt: null, outputs: [], size: null };
  return behindUnfinished(queue, { ...backToWaiting(job), ...cleared, failure: null, problem: null });
}
