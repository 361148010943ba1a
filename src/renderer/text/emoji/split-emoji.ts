/** The names of the emoji pictures, put in by the build: each its code points, such as "1f469-200d-1f680". */
declare const EMOJI_NAMES: string;

export type TextRun = { kind: 'text'; text: string } | { kind: 'emoji'; text: string; picture: string };

/** An emoji's side, and the gap on either side of it, in em. */
export const EMOJI_SIZE = 1;
export const EMOJI_GAP = 0.08;

/** These marks ask for a picture or for a plain sign. Keyboards add the first as they like, so names count without it. */
const [AS_PICTURE, AS_SIGN] = ['fe0f', 'fe0e'];
/** ©, ®, ™ and ♟ are plain signs unless they are marked. */
const PLAIN = ['a9', 'ae', '2122', '265f'];

const bareName = (points: readonly string[]) => points.filter((point) => point !== AS_PICTURE).join('-');

const pictures = new Map(EMOJI_NAMES.split(' ').map((name) => [bareName(name.split('-')), name]));
const longest = Math.max(...EMOJI_NAMES.split(' ').map((name) => name.split('-').length));

const MAY_HOLD_EMOJI = /\p{Extended_Pictographic}|\p{Regional_Indicator}|\p{Emoji_Modifier}|\u20E3/u;

/** How many code points the longest emoji at this place takes; 0 when there is none. */
function emojiLength(points: readonly string[], at: number): number {
  if (points[at] === AS_PICTURE) return 0;
  for (let length = Math.min(longest, points.length - at); length > 0; length--) {
    const taken = points.slice(at, at + length);
    const name = bareName(taken);
    const isPlain = points[at + length] === AS_SIGN || (PLAIN.includes(name) && !taken.includes(AS_PICTURE));
    if (pictures.has(name) && !isPlain) return length;
  }
  return 0;
}

/** Tells emoji, which are always drawn as pictures of our own set, from the words around them. */
export function splitEmoji(text: string): TextRun[] {
  if (!MAY_HOLD_EMOJI.test(text)) return text ? [{ kind: 'text', text }] : [];
  const signs = Array.from(text);
  const points = signs.map((sign) => (sign.codePointAt(0) ?? 0).toString(16));
  const runs: TextRun[] = [];
  for (let at = 0; at < signs.length; ) {
    const length = emojiLength(points, at);
    const taken = signs.slice(at, at + Math.max(1, length)).join('');
    const last = runs.at(-1);
    if (length > 0) {
      const name = pictures.get(bareName(points.slice(at, at + length)));
      runs.push({ kind: 'emoji', text: taken, picture: `strovia-media://emoji/${name}.svg` });
    } else if (last?.kind === 'text') last.text += taken;
    else runs.push({ kind: 'text', text: taken });
    at += Math.max(1, length);
  }
  return runs;
}
