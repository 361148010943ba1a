import { graphemes } from '../../text/layout/graphemes.ts';
import type { OverlayPaint } from './paint.ts';
import { tw } from './text.ts';
import type { OverlayTextStyle } from './text-style.ts';

/** The longest start of a text that leaves room for a tail. */
export function fitPrefix(p: OverlayPaint, s: string, st: OverlayTextStyle, maxw: number, tailWidth = 0): string {
  const letters = graphemes(s);
  let [low, high] = [0, letters.length];
  while (low < high) {
    const middle = Math.floor((low + high + 1) / 2);
    if (tw(p, letters.slice(0, middle).join(''), st) + tailWidth <= maxw) low = middle;
    else high = middle - 1;
  }
  return letters.slice(0, low).join('');
}

/** The longest start that ends between two words; one long word is cut anywhere. */
export function fitWords(p: OverlayPaint, s: string, st: OverlayTextStyle, maxw: number, tailWidth: number): string {
  let best = '';
  for (const { index } of s.matchAll(/\s+/g)) {
    const start = s.slice(0, index);
    if (tw(p, start, st) + tailWidth > maxw) break;
    best = start;
  }
  return best || fitPrefix(p, s, st, maxw, tailWidth);
}

export function ellipsize(p: OverlayPaint, s: string, st: OverlayTextStyle, maxw: number, ellipsis = '…'): string {
  if (tw(p, s, st) <= maxw) return s;
  return fitPrefix(p, s, st, maxw, tw(p, ellipsis, st)) + ellipsis;
}

/** Cuts out of the middle, so that beginning and end stay to be read. */
export function midEllipsize(p: OverlayPaint, s: string, st: OverlayTextStyle, maxw: number): string {
  if (tw(p, s, st) <= maxw) return s;
  const letters = graphemes(s);
  const room = maxw - tw(p, '…', st);
  const widthOf = (from: number, to: number) => tw(p, letters.slice(from, to).join(''), st);
  let end = letters.length;
  while (end > 0 && widthOf(end - 1, letters.length) <= room / 2) end -= 1;
  const left = room - widthOf(end, letters.length);
  let start = 0;
  while (start < end && widthOf(0, start + 1) <= left) start += 1;
  return `${letters.slice(0, start).join('')}…${letters.slice(end).join('')}`;
}

/** After these a line may end without a space. */
const BREAK_AFTER = /^[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Extended_Pictographic}]/u;

/** The pieces between which a line may break. */
function breakUnits(paragraph: string): string[] {
  const units: string[] = [];
  let unit = '';
  const letters = graphemes(paragraph);
  for (const [index, letter] of letters.entries()) {
    unit += letter;
    const next = letters[index + 1];
    if (next !== undefined && !letter.endsWith(' ') && !(BREAK_AFTER.test(letter) && next !== ' ')) continue;
    units.push(unit);
    unit = '';
  }
  return units;
}

/** The lines of a text, each with the space at its end, which takes no room. */
export const breakLines = (p: OverlayPaint, s: string, st: OverlayTextStyle, maxw: number) =>
  s.split('\n').flatMap((paragraph) => breakParagraph(p, paragraph, st, maxw));

export function breakParagraph(p: OverlayPaint, paragraph: string, st: OverlayTextStyle, maxw: number): string[] {
  const fits = (line: string) => tw(p, line.trimEnd(), st) <= maxw;
  const lines: string[] = [];
  let line = '';
  for (const unit of breakUnits(paragraph)) {
    if (line && !fits(line + unit)) {
      lines.push(line);
      line = '';
    }
    line += unit;
    while (!fits(line) && graphemes(line).length > 1) {
      const head = fitPrefix(p, line, st, maxw) || (graphemes(line)[0] ?? line);
      lines.push(head);
      line = line.slice(head.length);
    }
  }
  return [...lines, line];
}
