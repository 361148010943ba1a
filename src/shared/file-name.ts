/** Characters that some system does not take in file names. */
export const FORBIDDEN_IN_NAMES = /[\p{Cc}<>:"/\\|?*]/gu;

/** Windows keeps some names for devices, whatever ending follows; an underscore makes them plain names. */
export function withoutDeviceName(name: string): string {
  return name.replace(/^(con|prn|aux|nul|com[1-9]|lpt[1-9])(?=\.|$)/i, '_$&');
}

/** Both count in the name of a file, without what numbers and endings add: most systems take 255 bytes. */
const MOST_LETTERS = 80;
const MOST_BYTES = 200;

/** In UTF-8. */
const bytesOf = (letter: string) => (letter < '\u0080' ? 1 : letter < '\u0800' ? 2 : letter.length + 2);

const fitsInName = (text: string) =>
  text.length <= MOST_LETTERS && [...text].reduce((bytes, letter) => bytes + bytesOf(letter), 0) <= MOST_BYTES;

/** As much of the start of a text as a file's name has room for, with all that `around` puts around it. */
export function cutForName(text: string, around = (start: string) => start): string {
  const letters = [...text].slice(0, MOST_LETTERS);
  while (letters.length > 0 && !fitsInName(around(letters.join('')))) letters.pop();
  return letters.join('');
}

/** As much of a text as can stand in a file's name on every system, perhaps nothing. Dots in front would hide the file. */
export function tidyFileName(text: string): string {
  const tidy = text
    .replace(FORBIDDEN_IN_NAMES, '')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/^[. ]+|[. ]+$/g, '');
  return cutForName(tidy);
}
