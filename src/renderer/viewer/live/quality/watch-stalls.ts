const CLOSE_MS = 30_000;
const CALM_MS = 60_000;

/** How a stream's line has kept up. */
interface Stalls {
  /** So many steps below what the place on the screen asks for. */
  readonly down: number;
  /** The last stall or change. */
  readonly at: number;
  readonly stalledOnce: boolean;
}
export const NO_STALLS: Stalls = { down: 0, at: 0, stalledOnce: false };

/** Two stalls close together take the stream a step down. */
export function stalled({ down, at, stalledOnce }: Stalls, now: number): Stalls {
  if (stalledOnce && now - at <= CLOSE_MS) return { down: down + 1, at: now, stalledOnce: false };
  return { down, at: now, stalledOnce: true };
}

/** A calm minute brings it a step up again. */
export const calmed = (stalls: Stalls, now: number): Stalls =>
  stalls.down > 0 && now - stalls.at >= CALM_MS ? { down: stalls.down - 1, at: now, stalledOnce: false } : stalls;
