import { endHold } from './hold.ts';
import type { HighlightsJob } from './job.ts';
import { showWaiting } from './publish-state.ts';

export type WorkingTurn = ReturnType<typeof createWorkingTurn>;

/** One VOD at a time is prepared on this computer: two would take as long, and both of them twice. */
export function createWorkingTurn() {
  let holder: HighlightsJob | null = null;
  const waiting: { readonly job: HighlightsJob; readonly wake: () => void }[] = [];

  /** Waits behind those who came before; a job that is ended leaves the line. */
  const standInLine = (job: HighlightsJob) =>
    new Promise<void>((resolve, reject) => {
      const { signal } = job.controller;
      const leave = () => {
        waiting.splice(waiting.indexOf(entry), 1);
        reject(signal.reason);
      };
      const entry = {
        job,
        wake: () => {
          signal.removeEventListener('abort', leave);
          resolve();
        },
      };
      waiting.push(entry);
      signal.addEventListener('abort', leave, { once: true });
    });

  return {
    /** Answers how to give the turn back. */
    take: async (job: HighlightsJob): Promise<() => void> => {
      job.controller.signal.throwIfAborted();
      if (holder) {
        showWaiting(job);
        // Whoever was stopped doesn't keep the others waiting.
        if (holder.hold) endHold(holder);
        await standInLine(job);
      } else {
        holder = job;
      }
      if (job.hold && waiting.length > 0) endHold(job);
      return () => {
        if (holder !== job) return;
        const next = waiting.shift();
        holder = next?.job ?? null;
        next?.wake();
      };
    },
    keepsOthersWaiting: (job: HighlightsJob) => holder === job && waiting.length > 0,
  };
}
