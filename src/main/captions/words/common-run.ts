/** The letters and digits of texts, one after the other. */
export const lettersOf = (texts: readonly { readonly text: string }[]) =>
  texts
    .map(({ text }) => text)
    .join('')
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, '');

/** Whether most of a text's letters stand in one piece in another: it was only heard once more. */
export const isMostlyIn = (letters: string, others: string) =>
  longestCommonRun(letters, others) >= 0.6 * letters.length;

/** The length of the longest piece that both texts contain. */
export function longestCommonRun(one: string, other: string): number {
  let longest = 0;
  let above = new Uint32Array(other.length + 1);
  for (let row = 0; row < one.length; row++) {
    const current = new Uint32Array(other.length + 1);
    for (let column = 0; column < other.length; column++) {
      if (one.charCodeAt(row) !== other.charCodeAt(column)) continue;
      const run = (above[column] ?? 0) + 1;
      current[column + 1] = run;
      if (run > longest) longest = run;
    }
    above = current;
  }
  return longest;
}
