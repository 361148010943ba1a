import { countLoad } from '../finished-loads.ts';

/** A font file that cannot be read: whoever draws with it has to pick another family. */
export class BrokenFontError extends Error {
  override readonly name = 'BrokenFontError';
  /** As texts and captions name it. */
  readonly family: string;

  constructor(family: string, options?: ErrorOptions) {
    super(`font ${family} couldn't be loaded`, options);
    this.family = family;
  }
}

/** The weight, the size and the first family of a canvas font. */
const chosenFontOnly = (font: string) => /^[^"]*"[^"]*"/.exec(font)?.[0] ?? font;

/**
 * Settles once these words can be drawn in a canvas font. Families come in several files, one for each part of the
 * alphabet, so the words must be those that will be drawn, capitals included.
 */
export async function loadFont(font: string, family: string, words: string): Promise<void> {
  const wasThere = document.fonts.check(font, words);
  try {
    await document.fonts.load(chosenFontOnly(font), words);
  } catch (cause) {
    throw new BrokenFontError(family, { cause });
  }
  await document.fonts.load(font, words).catch((error) => {
    console.warn(`[fonts] a stand-in font after ${family} couldn't be loaded:`, error);
  });
  if (!wasThere) countLoad();
}
