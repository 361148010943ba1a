import interCyrillic from '@fontsource-variable/inter-tight/files/inter-tight-cyrillic-wght-normal.woff2';
import interGreek from '@fontsource-variable/inter-tight/files/inter-tight-greek-wght-normal.woff2';
import interLatinExt from '@fontsource-variable/inter-tight/files/inter-tight-latin-ext-wght-normal.woff2';
import interLatin from '@fontsource-variable/inter-tight/files/inter-tight-latin-wght-normal.woff2';
import robotoCyrillic from '@fontsource-variable/roboto/files/roboto-cyrillic-wght-normal.woff2';
import robotoGreek from '@fontsource-variable/roboto/files/roboto-greek-wght-normal.woff2';
import robotoLatinExt from '@fontsource-variable/roboto/files/roboto-latin-ext-wght-normal.woff2';
import robotoLatin from '@fontsource-variable/roboto/files/roboto-latin-wght-normal.woff2';
import tiktokCyrillic from '@fontsource-variable/tiktok-sans/files/tiktok-sans-cyrillic-wdth-normal.woff2';
import tiktokGreek from '@fontsource-variable/tiktok-sans/files/tiktok-sans-greek-wdth-normal.woff2';
import tiktokLatinExt from '@fontsource-variable/tiktok-sans/files/tiktok-sans-latin-ext-wdth-normal.woff2';
import tiktokLatin from '@fontsource-variable/tiktok-sans/files/tiktok-sans-latin-wdth-normal.woff2';
import { FONT } from './text-style.ts';

/** The letters of each file of a typeface. */
const ALPHABETS = {
  latin:
    'U+0000-00FF, U+0131, U+0152-0153, U+02BB-02BC, U+02C6, U+02DA, U+02DC, U+2000-206F, U+20AC, U+2122, U+2191, U+2193, U+2212, U+2215, U+FEFF, U+FFFD',
  latinExt:
    'U+0100-0130, U+0132-0151, U+0154-02BA, U+02BD-02C5, U+02C7-02CC, U+02CE-02D7, U+02DD-02FF, U+1D00-1DBF, U+1E00-1E9F, U+1EF2-1EFF, U+2020, U+20A0-20AB, U+20AD-20C0, U+2113, U+2C60-2C7F, U+A720-A7FF',
  greek: 'U+0370-0377, U+037A-037F, U+0384-038A, U+038C, U+038E-03A1, U+03A3-03FF',
  cyrillic: 'U+0301, U+0400-045F, U+0490-0491, U+04B0-04B1, U+2116',
};
type Files = Readonly<Record<keyof typeof ALPHABETS, string>>;

const TIKTOK: Files = { latin: tiktokLatin, latinExt: tiktokLatinExt, greek: tiktokGreek, cyrillic: tiktokCyrillic };
const ROBOTO: Files = { latin: robotoLatin, latinExt: robotoLatinExt, greek: robotoGreek, cyrillic: robotoCyrillic };
const INTER: Files = { latin: interLatin, latinExt: interLatinExt, greek: interGreek, cyrillic: interCyrillic };

/** Two of the apps' typefaces are not free. This one comes closest: at this size its letters are as wide and as high. */
const INTER_SIZE = 'size-adjust: 97%;';

const FACES: readonly (readonly [family: string, files: Files, shape: string])[] = [
  [FONT.tt, TIKTOK, 'font-weight: 300 900; font-stretch: 75% 150%;'],
  [FONT.tt84, TIKTOK, 'font-weight: 300 900; font-stretch: 84%;'],
  [FONT.tt86, TIKTOK, 'font-weight: 300 900; font-stretch: 86%;'],
  [FONT.yt, ROBOTO, 'font-weight: 100 900;'],
  [FONT.ig, INTER, `font-weight: 100 900; ${INTER_SIZE}`],
  [FONT.sf, INTER, `font-weight: 100 900; ${INTER_SIZE}`],
];

const faceRules = () =>
  FACES.flatMap(([family, files, shape]) =>
    Object.entries(files).map(
      ([alphabet, file]) =>
        `@font-face { font-family: "${family}"; src: url("${new URL(file, location.href)}") format("woff2"); ` +
        `font-display: block; ${shape} unicode-range: ${ALPHABETS[alphabet as keyof Files]}; }`,
    ),
  );

let isDeclared = false;

/** Makes the apps' typefaces known to the page. Their files load as soon as they are asked for letters. */
function declareTypefaces() {
  if (isDeclared) return;
  isDeclared = true;
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(faceRules().join('\n'));
  document.adoptedStyleSheets.push(sheet);
}

/**
 * Settles once these words can be drawn. A canvas doesn't wait for its typefaces, and each of them comes in a file for
 * every alphabet.
 */
export async function loadTypefaces(words: string) {
  declareTypefaces();
  await Promise.allSettled(
    [...Object.values(FONT), 'Twemoji'].map((family) => document.fonts.load(`16px "${family}"`, words)),
  );
}
