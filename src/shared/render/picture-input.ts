import { time } from './numbers.ts';

export function isGif(path: string): boolean {
  return /\.gif$/i.test(path);
}

/** The input of a picture. A still is read once and repeated by the graph; a GIF goes on for the seconds given. */
export function pictureInput(path: string, seconds: number): string[] {
  if (isGif(path)) return ['-ignore_loop', '0', '-t', time(seconds), '-i', path];
  return fileInput(path);
}

/** The input of any file on its own. */
export const fileInput = (path: string): string[] => [
  ...(/\.(png|jpe?g|webp)$/i.test(path) && looksLikeSeries(path) ? ['-pattern_type', 'none'] : []),
  '-i',
  path,
];

/**
 * Whether FFmpeg may take the name ("50%discount.png", "100% sure?.png") for that of many numbered files. Only then
 * does it know the option that keeps it from doing so.
 */
function looksLikeSeries(path: string): boolean {
  const signs = [...path.matchAll(/%\d*(.?)/gs)].map(([, sign]) => sign).filter((sign) => sign !== '%');
  return (signs.length === 1 && signs[0] === 'd') || /[*?{]|%[[\]}]/.test(path.replaceAll('%%', ''));
}
