/** Lines that the speech models learnt from the ends of subtitled videos, and say where nobody speaks. */

/** A text by its letters and digits alone. */
const lineKey = (text: string) =>
  text
    .normalize('NFKD')
    .replace(/\p{M}+/gu, '')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();

const keysOf = (lines: readonly string[]) => new Set(lines.map(lineKey));

const MADE_UP_LINES = keysOf([
  '¡Suscríbete!',
  '¡Suscríbete al canal!',
  "Merci d'avoir regardé cette vidéo.",
  "J'espère que vous avez apprécié la vidéo.",
  'Je vous remercie de vous abonner.',
  'Yorumlarınızıza abone olmayı unutmayın.',
]);

/** People do say these; a silence does too. */
const THANKS_LINES = keysOf([
  'Thank you.',
  'Thank you very much.',
  'Thank you so much.',
  'Thanks.',
  'Thanks for watching!',
  'Thank you for watching.',
  'Gracias.',
  'Muchas gracias.',
  'Obrigado.',
  'Obrigada.',
  'Muito obrigado.',
  'Muito obrigada.',
  'Merci.',
  'Merci beaucoup.',
  'Danke.',
  'Danke schön.',
  'Vielen Dank.',
  'Teşekkürler.',
  'Teşekkür ederim.',
]);

/** Who wrote the subtitles, as keys: the dot of a web address reads as a space. */
const CREDIT_LINES = [
  'amara org',
  'untertitel(ung)?( im auftrag)? des zdf',
  'copyright (ard|br|hr|mdr|ndr|orf|rbb|srf|swr|wdr|zdf)',
  '^(br|ndr|swr|wdr) (19|20)\\d\\d$',
  'undertekster av ai media',
  '^teksting av \\p{L}+ \\p{L}+$',
  'sous titrage (societe radio canada|st 501)',
  'soustitreur com',
  'субтитры \\p{L}+ dimatorzok',
  'редактор субтитров \\p{L} \\p{L}+',
  'sottotitoli e revisione a cura di qtss',
  'altyazı m k',
  'transcri(bed|ption) by (castingwords|https otter ai)',
];
const IN_A_WORD = '[\\p{Script=Latin}\\p{Script=Cyrillic}\\p{N}]';
const CREDIT = new RegExp(`(?<!${IN_A_WORD})(${CREDIT_LINES.join('|')})(?!${IN_A_WORD})`, 'u');

/** Whether every sentence of a text, of which there is at least one, is of a kind. */
function eachSentence(text: string, isOfKind: (key: string) => boolean): boolean {
  const sentences = text.split(/(?<=[.!?؟])\s+|(?<=[。！？])/u).map(lineKey);
  const keys = sentences.filter((key) => key !== '');
  return keys.length > 0 && keys.every(isOfKind);
}

export const isMadeUpLine = (text: string) => eachSentence(text, (key) => MADE_UP_LINES.has(key) || CREDIT.test(key));

export const isThanksLine = (text: string) => eachSentence(text, (key) => THANKS_LINES.has(key));
