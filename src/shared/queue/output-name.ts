import { withoutEmoji } from '../accounts/without-emoji.ts';
import { FORBIDDEN_IN_NAMES, withoutDeviceName } from '../file-name.ts';

const LONGEST = 80;

/** The name of a rendered file: what the user called it, as far as every system takes it, and not taken yet. */
export function outputFileName(name: string, exists: (fileName: string) => boolean): string {
  const tidy = withoutEmoji(name)
    .trim()
    .replace(/\.mp4$/i, '')
    .replace(FORBIDDEN_IN_NAMES, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/[. ]+$/, '')
    .slice(0, LONGEST)
    // The cut may leave the first half of a character.
    .replace(/[\uD800-\uDBFF]$/, '');
  const base = withoutDeviceName(tidy || 'clip');
  let fileName = `${base}.mp4`;
  for (let number = 2; exists(fileName); number++) fileName = `${base} (${number}).mp4`;
  return fileName;
}
