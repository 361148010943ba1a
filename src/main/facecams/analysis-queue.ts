/** How urgent the analysis of a video is, most urgent first. */
const TURNS = [
  /** The Editor waits for it. */
  'editor',
  /** Nothing is known of the video yet. */
  'new',
  /** The cams of a clip nearby stand in. */
  'stand-in',
  /** The Editor has shown an answer already. */
  'shown',
] as const;
export type Turn = (typeof TURNS)[number];

interface Job {
  /** Asked anew each time, because it changes while the job waits. */
  readonly turn: () => Turn;
  start(): Promise<void>;
  fail(error: Error): void;
}

/** Runs one job at a time, the most urgent first: those that the Editor waits for in turn, of others the newest. */
export function createAnalysisQueue() {
  /** In the order in which they came. */
  let waiting: readonly Job[] = [];
  let busy = false;

  async function next() {
    if (busy || waiting.length === 0) return;
    const turns = waiting.map((job) => job.turn());
    const best = TURNS.find((turn) => turns.includes(turn)) ?? 'shown';
    const chosen = waiting[best === 'editor' ? turns.indexOf(best) : turns.lastIndexOf(best)];
    waiting = waiting.filter((job) => job !== chosen);
    busy = true;
    await chosen?.start();
    busy = false;
    next();
  }

  return {
    run<Result>(turn: () => Turn, work: () => Promise<Result>): Promise<Result> {
      return new Promise((resolve, reject) => {
        const start = () => work().then(resolve, reject);
        waiting = [...waiting, { turn, start, fail: reject }];
        next();
      });
    },
    /** Gives up everything that waits. */
    drop(error: Error) {
      const dropped = waiting;
      waiting = [];
      for (const job of dropped) job.fail(error);
    },
  };
}

export const analysisQueue = createAnalysisQueue();
