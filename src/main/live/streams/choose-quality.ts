const heightOf = (quality: string) => Number.parseInt(quality, 10);

/**
 * The quality that a stream is shown in: the wanted one where the stream has it, else the tallest. Neither may be above
 * the greatest height, unless the stream has nothing lower.
 */
export function chooseQuality(qualities: readonly string[], wanted: string, maxHeight = Number.POSITIVE_INFINITY) {
  const fitting = qualities.filter((quality) => heightOf(quality) <= maxHeight);
  return fitting.find((quality) => quality === wanted) ?? fitting[0] ?? qualities.at(-1);
}

/** "1080p60" before "1080p30" before "720p". */
export const tallestFirst = (left: string, right: string) =>
  heightOf(right) - heightOf(left) || framesOf(right) - framesOf(left);
const framesOf = (quality: string) => Number(quality.split('p')[1]) || 30;
