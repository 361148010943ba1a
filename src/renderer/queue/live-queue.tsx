import { createContext, type ReactNode, useContext, useMemo } from 'react';
import type { QueueDocument, QueueJob } from '../../shared/queue/queue-document.ts';
import { useClock } from '../frame/use-clock.ts';
import { useQueue } from '../stores/queue-mirror.ts';

interface LiveQueue {
  queue: QueueDocument | null;
  /** Milliseconds since 1970, as of the last tick. */
  now: number;
}

const Live = createContext<LiveQueue>({ queue: null, now: 0 });

/**
 * What shows progress or time reads the queue from here, and is drawn again with every step of a render. Lists and
 * counts follow `useQueueJobs`, which stays the same meanwhile.
 */
export function LiveQueueProvider({ children }: { children: ReactNode }) {
  const queue = useQueue();
  const isRendering = queue?.jobs.some(({ status }) => status === 'rendering') ?? false;
  const now = useClock(isRendering ? 1000 : 20_000);
  const live = useMemo(() => ({ queue, now }), [queue, now]);
  return <Live value={live}>{children}</Live>;
}

export const useLiveQueue = () => useContext(Live);

/** The job as it is this moment, with the time; none once it has left the queue. */
export function useLiveJob(id: string | null): { job: QueueJob | undefined; now: number } {
  const { queue, now } = useLiveQueue();
  return { job: queue?.jobs.find((job) => job.id === id), now };
}
