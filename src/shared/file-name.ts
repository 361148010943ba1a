/** Characters that some system does not take in file names. */
export const FORBIDDEN_IN_NAMES = /[\p{Cc}<>:"/\\|?*]/gu;

/** Windows keeps some names for devices, whatever ending follows; an underscore makes them plain names. */
export function withoutDeviceName(name: string): string {
  return name.replace(/^(con|prn|aux|nul|com[1-9]|lpt[1-9])(?=\.|$)/i, '_$&');
}

/** Letters in the name of a file, without what numbers and endings add. */
export const LONGEST_NAME = 80;

/** The beginning of a text. A cut may not leave the first half of a character. */
export const cutText = (text: string, length: number) => text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '');

/** As much of a text as can stand in a file's name on every system, perhaps nothing. Dots in front would hide the file. */
export function tidyFileName(text: string): string {
  const tidy = text
    .replace(FORBIDDEN_IN_NAMES, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^[. ]+|[. ]+$/g, '');
  return cutText(tidy, LONGEST_NAME);
}
