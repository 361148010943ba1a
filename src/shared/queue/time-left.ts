import type { QueueDocument, QueueJob } from './queue-document.ts';

/** How long renders take, guessed from how the current one gets on. Results are in seconds. */

/** Until this computer has rendered something. */
const USUAL_PACE = 1 / 3;

const currentJob = ({ jobs }: QueueDocument): QueueJob | undefined => jobs.find(({ status }) => status === 'rendering');

/** Seconds of work for each second of video: those of the current job once they show, until then of the last one. */
export function pace(queue: QueueDocument, now: number): number {
  const job = currentJob(queue);
  if (!job?.startedAt || job.progress <= 0.05 || job.duration <= 0) return lastPace(queue) ?? USUAL_PACE;
  return (now - job.startedAt) / 1000 / (job.progress * job.duration);
}

/** Copied videos take next to no time, and tell nothing about the others. */
function lastPace({ jobs }: QueueDocument): number | null {
  const last = jobs.find(({ status, copied, duration }) => status === 'done' && !copied && duration > 0);
  if (!last?.startedAt || !last.finishedAt) return null;
  return Math.max(0, last.finishedAt - last.startedAt) / 1000 / last.duration;
}

export function currentLeft(queue: QueueDocument, now: number): number {
  const job = currentJob(queue);
  if (!job) return 0;
  return Math.round(job.remaining ?? job.duration * pace(queue, now) * (1 - job.progress));
}

/** When each waiting job will be done, by its id. */
export function waitingEtas(queue: QueueDocument, now: number): Map<string, number> {
  const speed = pace(queue, now);
  let sum = currentLeft(queue, now);
  const waiting = queue.jobs.filter(({ status }) => status === 'waiting');
  return new Map(
    waiting.map(({ id, duration }) => {
      sum += duration * speed;
      return [id, Math.round(sum)];
    }),
  );
}

/** When all of them will be done. */
export function queueEta(queue: QueueDocument, now: number): number {
  return [...waitingEtas(queue, now).values()].at(-1) ?? currentLeft(queue, now);
}
