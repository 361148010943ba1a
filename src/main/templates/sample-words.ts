/*
 * Holds the speech of the sample video as one table of timed words and derives two lists from it:
 * the single words and the captions that group them. `templateSampleProject` puts both into the
 * project, where they have to agree, which is why neither is written out by hand. Each row of the
 * table is one caption, and rows and words stand in the order they are spoken, from 0.02 to 34.76
 * seconds.
 */
import type { CaptionChunk } from '../../shared/captions/group-words.ts';
import type { CaptionWord } from '../../shared/project/caption.ts';

/** What is said in the video that new templates are designed on, when there is no clip: caption by caption. */
const SPOKEN: readonly (readonly [word: string, start: number, end: number])[][] = [
  [['Okay,', 0.02, 0.36]],
  [
    ['wait', 0.72, 1.06],
    ['for', 1.1, 1.39],
  ],
  [['it.', 1.44, 1.69]],
  [
    ['He', 2.47, 2.72],
    ['is', 2.77, 3.02],
  ],
  [
    ['right', 3.06, 3.44],
    ['there', 3.49, 3.87],
  ],
  [
    ['behind', 3.91, 4.34],
    ['the', 4.39, 4.68],
  ],
  [['wall.', 4.73, 5.07]],
  [['Nobody', 5.85, 6.28]],
  [
    ['saw', 6.32, 6.62],
    ['us', 6.66, 6.91],
  ],
  [['coming', 6.95, 7.38]],
  [
    ['in', 7.43, 7.68],
    ['here.', 7.72, 8.06],
  ],
  [['Chat,', 8.85, 9.19]],
  [
    ['are', 9.54, 9.84],
    ['you', 9.88, 10.18],
  ],
  [['ready?', 10.22, 10.6]],
  [['Three,', 11.39, 11.77]],
  [['two,', 12.13, 12.43]],
  [['one,', 12.78, 13.08]],
  [['go!', 13.44, 13.69]],
  [
    ['Oh', 14.47, 14.72],
    ['my', 14.76, 15.01],
  ],
  [['God,', 15.06, 15.35]],
  [
    ['what', 15.71, 16.05],
    ['was', 16.09, 16.39],
  ],
  [
    ['that', 16.43, 16.77],
    ['shot?', 16.81, 17.15],
  ],
  [
    ['I', 17.94, 18.14],
    ['did', 18.19, 18.48],
  ],
  [
    ['not', 18.52, 18.82],
    ['even', 18.86, 19.2],
  ],
  [['aim', 19.24, 19.54]],
  [
    ['at', 19.58, 19.83],
    ['him!', 19.88, 20.17],
  ],
  [
    ['Look', 20.96, 21.3],
    ['at', 21.34, 21.59],
  ],
  [['this,', 21.63, 21.97]],
  [
    ['look', 22.33, 22.67],
    ['at', 22.71, 22.96],
  ],
  [
    ['the', 23, 23.3],
    ['score', 23.34, 23.73],
  ],
  [['now.', 23.77, 24.07]],
  [
    ['One', 24.85, 25.15],
    ['more', 25.19, 25.53],
  ],
  [
    ['round', 25.57, 25.96],
    ['and', 26, 26.29],
  ],
  [['we', 26.34, 26.59]],
  [
    ['take', 26.63, 26.97],
    ['the', 27.01, 27.31],
  ],
  [
    ['whole', 27.35, 27.74],
    ['thing.', 27.78, 28.16],
  ],
  [['Somebody', 28.95, 29.47]],
  [
    ['clip', 29.51, 29.85],
    ['that,', 29.9, 30.24],
  ],
  [['please.', 30.59, 31.02]],
  [
    ['That', 31.81, 32.15],
    ['goes', 32.19, 32.53],
  ],
  [
    ['straight', 32.57, 33.09],
    ['on', 33.14, 33.39],
  ],
  [
    ['the', 33.43, 33.72],
    ['channel', 33.77, 34.24],
  ],
  [['tonight.', 34.29, 34.76]],
];

/**
 * Flattening takes away the rows only, so the words stay in spoken order: the second row gives
 * 'wait' from 0.72 to 1.06, then 'for' from 1.1 to 1.39.
 */
export const SAMPLE_WORDS: readonly CaptionWord[] = SPOKEN.flat().map(([text, start, end]) => ({ text, start, end }));

/**
 * A caption lasts from its earliest start to its latest end: the second row becomes 'wait for',
 * from 0.72 to 1.39. A row needs at least one word, as the minimum of nothing is Infinity. The
 * pauses between rows stay uncovered, such as the one from 1.69 to 2.47 after 'it.'.
 */
export const SAMPLE_CAPTIONS: readonly CaptionChunk[] = SPOKEN.map((words) => ({
  text: words.map(([word]) => word).join(' '),
  start: Math.min(...words.map(([, start]) => start)),
  end: Math.max(...words.map(([, , end]) => end)),
}));
