/** Characters that some system does not take in file names. */
export const FORBIDDEN_IN_NAMES = /[\p{Cc}<>:"/\\|?*]/gu;

/** Windows keeps some names for devices, whatever ending follows; an underscore makes them plain names. */
export function withoutDeviceName(name: string): string {
  return name.replace(/^(con|prn|aux|nul|com[1-9]|lpt[1-9])(?=\.|$)/i, '_$&');
}

const LONGEST = 80;

/** As much of a text as can stand in a file's name on every system, perhaps nothing. */
export const tidyFileName = (text: string): string =>
  text
    .replace(FORBIDDEN_IN_NAMES, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/[. ]+$/, '')
    .slice(0, LONGEST)
    // The cut may leave the first half of a character.
    .replace(/[\uD800-\uDBFF]$/, '');
