/** Where the stylesheets of Google Fonts come from, and the only place that their files are taken from. */
const STYLES = 'https://fonts.googleapis.com';
const FILES = 'https://fonts.gstatic.com';

/** A family name as it was typed, without needless blanks; nothing when no family can be called that. */
export function validFamily(typed: string): string | undefined {
  const family = typed.replace(/\s+/g, ' ').trim();
  return /^[A-Za-z0-9 ]{2,60}$/.test(family) ? family : undefined;
}

/** The stylesheet of a family; `options` choose its weights or letters. */
export const googleFontStyles = (family: string, options: string) =>
  `${STYLES}/css2?family=${encodeURIComponent(family).replaceAll('%20', '+')}${options}`;

/** The first file that a font-face rule names, if it lies where it should. */
export function googleFontFile(rule: string): string | undefined {
  const address = /src:[^;]*?url\(\s*["']?([^"')\s]+)/.exec(rule)?.[1];
  return address?.startsWith(`${FILES}/`) ? address : undefined;
}
