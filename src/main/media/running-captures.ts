/** Clips that are being made. */
const running = new Set<Promise<unknown>>();
let leaving = false;

/** Lets a quit, and a restart into an update, wait for a clip. */
export function keepRunning<Answer>(capture: Promise<Answer>): Promise<Answer> {
  running.add(capture);
  const done = () => running.delete(capture);
  capture.then(done, done);
  return capture;
}

export const isCapturing = () => running.size > 0;

/** Settles once all clips are whole, or have failed. */
export const capturesSaved = () => Promise.allSettled(running);

/** At the quit nobody waits any longer for what is still on its way. */
export function finishCaptures() {
  leaving = true;
  return capturesSaved();
}
export const isLeaving = () => leaving;
