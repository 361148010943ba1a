import type { PartWord } from '../../src/shared/highlights/service-requests.ts';

/** As speech models write it, in whatever language. In German "jaja" is no more than a yes. */
const LAUGH =
  /^(a?(ha){2,}h?|(ja){3,}|(he){2,}|k{3,}|(rs){2,}|lol|lmao|а?(ха){2,}|(хе){2,}|[あア]?[はハ]{2,}|哈{2,}|하{2,}|[ㅋㅎ]{2,})$/iu;
const HA = /^(ha|ха|は|ハ|하)$/iu;

const lettersOf = (text: string) => text.replace(/\P{L}+/gu, '');

export const isLaugh = (word: string) => LAUGH.test(lettersOf(word));

/** Several words "ha" in a row are one laugh. */
export function withWholeLaughs(words: readonly PartWord[]): PartWord[] {
  const whole: PartWord[] = [];
  let wasHa = false;
  for (const word of words) {
    const isHa = HA.test(lettersOf(word.w));
    const before = whole.at(-1);
    if (before && isHa && wasHa) whole[whole.length - 1] = { ...before, w: before.w + word.w, e: word.e };
    else whole.push(word);
    wasHa = isHa;
  }
  return whole;
}
