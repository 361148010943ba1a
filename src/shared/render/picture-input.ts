import { fileInput } from './file-input.ts';
import { time } from './numbers.ts';

export function isGif(path: string): boolean {
  return /\.gif$/i.test(path);
}

/** The input of a picture. A still is read once and repeated by the graph; a GIF goes on for the seconds given. */
export function pictureInput(path: string, seconds: number): string[] {
  if (isGif(path)) return ['-ignore_loop', '0', '-t', time(seconds), ...fileInput(path)];
  return fileInput(path);
}
