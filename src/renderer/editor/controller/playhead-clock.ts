/** The playhead moves at most 75 times a second, however fast the display is. */
const MIN_STEP_MS = 1000 / 75;

/**
 * Measures the time between display frames: give it each frame's time, and it answers the seconds since the last
 * frame that counted, or null for one that comes too soon. No time is lost by the frames in between.
 */
function playheadClock(start: number) {
  let last = start;
  return (now: number): number | null => {
    if (now - last < MIN_STEP_MS) return null;
    const seconds = (now - last) / 1000;
    last = now;
    return seconds;
  };
}

/** Moves a playhead with the display frames, by the seconds between them. Answers how to stop. */
export function everyStep(move: (seconds: number) => void): () => void {
  const clock = playheadClock(performance.now());
  let frame = requestAnimationFrame(function step(at) {
    frame = requestAnimationFrame(step);
    const seconds = clock(at);
    if (seconds !== null) move(seconds);
  });
  return () => cancelAnimationFrame(frame);
}
