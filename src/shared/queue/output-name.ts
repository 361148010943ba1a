import { withoutEmoji } from '../accounts/without-emoji.ts';
import { tidyFileName, withoutDeviceName } from '../file-name.ts';

export const RENDER_ENDING = '.mp4';

/** What a file is called after a title, without its ending: as much of it as every system takes. */
export function titledFile(title: string): string {
  const tidy = tidyFileName(
    withoutEmoji(title)
      .trim()
      .replace(/\.mp4$/i, ''),
  );
  return withoutDeviceName(tidy || 'clip');
}

/** What a rendered file is called: as the user called it, and with a number behind that where the name is taken. */
export const outputFileName = (name: string, number = 1): string =>
  `${titledFile(name)}${number > 1 ? ` (${number})` : ''}${RENDER_ENDING}`;
