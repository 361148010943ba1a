import { fold } from '../../words/fold.ts';

/** The words of a query, which may hold a full stop or another sign. */
export const wordsOf = (query: string) => fold(query).split(/\s+/).filter(Boolean);

/** The words of a row's text. */
export const splitWords = (text: string) =>
  fold(text)
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean);
