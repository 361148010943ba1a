import { withoutEmoji } from '../accounts/without-emoji.ts';
import { tidyFileName, withoutDeviceName } from '../file-name.ts';

/** The name of a rendered file: what the user called it, as far as every system takes it, and not taken yet. */
export function outputFileName(name: string, exists: (fileName: string) => boolean): string {
  const tidy = tidyFileName(
    withoutEmoji(name)
      .trim()
      .replace(/\.mp4$/i, ''),
  );
  const base = withoutDeviceName(tidy || 'clip');
  let fileName = `${base}.mp4`;
  for (let number = 2; exists(fileName); number++) fileName = `${base} (${number}).mp4`;
  return fileName;
}
