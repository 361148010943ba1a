import { tidyFileName, withoutDeviceName } from '../../../shared/file-name.ts';

/** "2027-01-01 20-15-07", in the user's own time. */
export function captureTime(at: Date): string {
  const two = (value: number) => String(value).padStart(2, '0');
  const day = [at.getFullYear(), at.getMonth() + 1, at.getDate()].map(two).join('-');
  return `${day} ${[at.getHours(), at.getMinutes(), at.getSeconds()].map(two).join('-')}`;
}

/** "Luna 2027-01-01 20-15-07" */
export const captureName = (streamer: string, at: Date) =>
  withoutDeviceName(`${tidyFileName(streamer)} ${captureTime(at)}`.trim());
