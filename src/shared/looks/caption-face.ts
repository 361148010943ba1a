/** The caption fonts that come with the application. */
export const CAPTION_FONTS = ['bebas', 'inter', 'tiktok'] as const;
type CaptionFont = (typeof CAPTION_FONTS)[number];

const CAPTION_FONT_LABELS: Readonly<Record<CaptionFont, string>> = {
  bebas: 'Bebas Neue',
  inter: 'Inter',
  tiktok: 'TikTok Sans',
};

/** What the page and the subtitle renderer need to lay out a line at the same height. */
interface CaptionFace {
  /** The family list that the page draws with. */
  css: string;
  weight: 400 | 600 | 800;
  /** The family that the subtitle renderer looks up in the fonts folder. */
  ass: string;
  /** Ascent and descent together, for each em of the font's size. */
  linePerEm: number;
  /** The page's line height. */
  lineHeight: number;
}

const INTER = '"Inter Variable", Inter, sans-serif';

const CAPTION_FACES: Readonly<Record<CaptionFont, CaptionFace>> = {
  bebas: { css: '"Bebas Neue", sans-serif', weight: 400, ass: 'Bebas Neue', linePerEm: 1.3, lineHeight: 1.3 },
  inter: { css: INTER, weight: 800, ass: 'Inter ExtraBold', linePerEm: 2478 / 2048, lineHeight: 1.22 },
  // A name of its own: the family that users can add themselves has other line metrics.
  tiktok: {
    css: '"Strovia TikTok Sans", sans-serif',
    weight: 600,
    ass: 'TikTok Sans SemiBold',
    linePerEm: 1.18,
    lineHeight: 1.18,
  },
};

function isBuiltIn(font: string): font is CaptionFont {
  return CAPTION_FONTS.some((builtIn) => builtIn === font);
}

/** The face of a caption font: one that comes with the application, or a family of the user's. */
export function captionFace(font: string): CaptionFace {
  if (isBuiltIn(font)) return CAPTION_FACES[font];
  const family = font.replaceAll('"', '');
  // The metrics of the user's fonts are not known here; these are close to Inter's.
  return { css: `"${family}", ${INTER}`, weight: 800, ass: family, linePerEm: 1.2, lineHeight: 1.2 };
}

/** The family in which a text looks like captions of this font. */
export function textFamily(font: string): string {
  return isBuiltIn(font) ? CAPTION_FONT_LABELS[font] : font;
}

/** The other way round: what captions call a family. */
export function captionFontOf(family: string): string {
  return CAPTION_FONTS.find((font) => CAPTION_FONT_LABELS[font] === family) ?? family;
}
