const LOOK_EVERY_MS = 5000;

export interface StallTimer {
  /** There was progress: the count starts again. */
  moved(): void;
  stop(): void;
}

/** Calls back once when there was no progress for `limit` ms. Time that the computer slept through does not count. */
export function stallTimer(limit: number, onStall: () => void): StallTimer {
  const interval = Math.min(LOOK_EVERY_MS, limit / 4);
  let stalled = 0;
  let lastLook = Date.now();
  const timer = setInterval(() => {
    const passed = Date.now() - lastLook;
    lastLook = Date.now();
    if (passed < 3 * interval) stalled += passed;
    if (stalled < limit) return;
    clearInterval(timer);
    onStall();
  }, interval);
  return {
    moved: () => {
      stalled = 0;
    },
    stop: () => clearInterval(timer),
  };
}
