/** The one way in which numbers become text in FFmpeg arguments; caches are keyed on the result. */

function rounded(value: number, places: number): string {
  const scale = 10 ** places;
  return (Math.round(value * scale) / scale).toFixed(places);
}

/** Rounded, a half going up, without trailing zeros and never with an exponent, which FFmpeg refuses. */
export function decimal(value: number, places: number): string {
  return places === 0 ? rounded(value, 0) : rounded(value, places).replace(/\.?0+$/, '');
}

/** With exactly as many decimals as asked for. */
export const fixed = rounded;

/** Seeks and lengths of source files: fine enough to name any frame or sample. */
export function time(seconds: number): string {
  return decimal(seconds, 9);
}

/** The nearest size that video formats with shared colour samples can hold. */
export function even(size: number): number {
  return Math.max(2, Math.round(size / 2) * 2);
}
