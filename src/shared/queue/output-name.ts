import { withoutEmoji } from '../accounts/without-emoji.ts';
import { tidyFileName, withoutDeviceName } from '../file-name.ts';

/** What a file is called after a title, without its ending: as much of it as every system takes. */
export function titledFile(title: string): string {
  const tidy = tidyFileName(
    withoutEmoji(title)
      .trim()
      .replace(/\.mp4$/i, ''),
  );
  return withoutDeviceName(tidy || 'clip');
}

/** The name of a rendered file: what the user called it, and not taken yet. */
export function outputFileName(name: string, exists: (fileName: string) => boolean): string {
  const base = titledFile(name);
  let fileName = `${base}.mp4`;
  for (let number = 2; exists(fileName); number++) fileName = `${base} (${number}).mp4`;
  return fileName;
}
