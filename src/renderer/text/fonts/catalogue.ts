import list from './google-fonts.csv?raw';

export const FONT_KINDS = ['sans', 'serif', 'display', 'handwriting', 'mono'] as const;
export type FontKind = (typeof FONT_KINDS)[number];

interface CatalogueFont {
  family: string;
  kind: FontKind;
}

/** What short videos are mostly written in. */
const SUGGESTED = [
  ...['Anton', 'Bebas Neue', 'Bangers', 'Barlow Condensed', 'DM Sans', 'Luckiest Guy', 'Montserrat', 'Oswald'],
  ...['Poppins', 'Roboto Condensed', 'Rubik', 'Archivo Black'],
];

/** The families of Google Fonts, the suggested ones first. */
export const GOOGLE_FONTS: readonly CatalogueFont[] = suggestedFirst(
  list
    .trim()
    .split('\n')
    .map((line) => {
      const [family = '', kind] = line.split(',');
      return { family, kind: kind as FontKind };
    }),
);

function suggestedFirst(fonts: CatalogueFont[]): CatalogueFont[] {
  const place = ({ family }: CatalogueFont) =>
    SUGGESTED.includes(family) ? SUGGESTED.indexOf(family) : SUGGESTED.length;
  return fonts.sort((one, other) => place(one) - place(other));
}

/** The families of a kind that a search finds: first those that start with it, then those with such a word. */
export function browseGoogleFonts(query: string, kind: FontKind | null): readonly CatalogueFont[] {
  const fonts = kind ? GOOGLE_FONTS.filter((font) => font.kind === kind) : GOOGLE_FONTS;
  const needle = query.replace(/\s+/g, ' ').trim().toLowerCase();
  if (!needle) return fonts;
  const ranks = [0, 1, 2].map((): CatalogueFont[] => []);
  for (const font of fonts) ranks[rankOf(font.family.toLowerCase(), needle)]?.push(font);
  return ranks.flat();
}

function rankOf(family: string, needle: string): number {
  if (family.startsWith(needle)) return 0;
  if (family.includes(` ${needle}`)) return 1;
  const bare = (text: string) => text.replaceAll(' ', '');
  return family.includes(needle) || bare(family).includes(bare(needle)) ? 2 : -1;
}
