export const QUICK_SPEEDS = [0.5, 1, 1.5, 2] as const;

const stops = (count: number, from: number, step: number) =>
  Array.from({ length: count }, (_, index) => Math.round((from + index * step) * 10) / 10);

/** Where the slider holds: closer together where a change is heard sooner. */
export const SPEED_STOPS: readonly number[] = [...stops(20, 0.1, 0.1), ...stops(10, 2.2, 0.2), ...stops(12, 4.5, 0.5)];

export const formatSpeed = (speed: number) => `${Math.round(speed * 100) / 100}×`;

/** The stop closest to a speed; of two as close, the slower one. */
export function nearestStop(speed: number): number {
  const distance = (stop: number) => Math.abs((SPEED_STOPS[stop] ?? 0) - speed);
  return SPEED_STOPS.reduce((nearest, _, stop) => (distance(stop) < distance(nearest) ? stop : nearest), 0);
}
