const segments = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** A text as the letters that a reader sees. */
export const graphemes = (text: string) => [...segments.segment(text)].map(({ segment }) => segment);

interface MorphPlan {
  /** Places in the old and in the new text. */
  readonly kept: readonly (readonly [from: number, to: number])[];
  readonly entering: readonly number[];
  readonly leaving: readonly number[];
}

/** Which letters stay from one text to the next: as many as can, in their order. */
export function morphPlan(before: readonly string[], after: readonly string[]): MorphPlan {
  const shared = Array.from({ length: before.length + 1 }, () => new Array<number>(after.length + 1).fill(0));
  const at = (i: number, j: number) => shared[i]?.[j] ?? 0;
  for (let i = before.length - 1; i >= 0; i -= 1) {
    const row = shared[i] ?? [];
    for (let j = after.length - 1; j >= 0; j -= 1) {
      row[j] = before[i] === after[j] ? at(i + 1, j + 1) + 1 : Math.max(at(i + 1, j), at(i, j + 1));
    }
  }
  const kept: [number, number][] = [];
  const entering: number[] = [];
  const leaving: number[] = [];
  let [i, j] = [0, 0];
  while (i < before.length || j < after.length) {
    if (i < before.length && j < after.length && before[i] === after[j]) kept.push([i++, j++]);
    else if (j === after.length || (i < before.length && at(i + 1, j) >= at(i, j + 1))) leaving.push(i++);
    else entering.push(j++);
  }
  return { kept, entering, leaving };
}
