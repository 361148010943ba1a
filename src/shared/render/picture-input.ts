import { isMovingPicture, type Media } from '../project/media.ts';
import { fileInput } from './file-input.ts';
import { time } from './numbers.ts';

/** The input of a picture. A still is read once and repeated by the graph; what moves goes on for the seconds given. */
export function pictureInput(file: Pick<Media, 'path' | 'format'>, seconds: number): string[] {
  if (isMovingPicture(file)) return ['-ignore_loop', '0', '-t', time(seconds), ...fileInput(file.path)];
  return fileInput(file.path);
}
