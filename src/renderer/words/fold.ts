/** A text as searches compare it: without case, accents, dashes and apostrophes. */
export const fold = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replaceAll('ı', 'i')
    .replace(/[\p{Pd}'‘’ʼ]/gu, ' ');

/** Whether a text has in it what somebody types to find it; nothing typed is in every text. */
export const holds = (text: string, typed: string) => fold(text).includes(fold(typed).trim());
