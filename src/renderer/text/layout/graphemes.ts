const segmenter = new Intl.Segmenter('en', { granularity: 'grapheme' });

/** Where each letter starts that a reader would take for one, with its marks, or an emoji with all its parts. */
export const graphemeStarts = (text: string): number[] => Array.from(segmenter.segment(text), ({ index }) => index);

export const graphemes = (text: string): string[] => Array.from(segmenter.segment(text), ({ segment }) => segment);
