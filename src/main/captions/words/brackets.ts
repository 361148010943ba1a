/** Sounds that are no speech stand in brackets or between asterisks: [Music], (laughs), *sighs*. */
const BRACKETED = /\[[^\]]*\]|\([^)]*\)|\*[^*]*\*/g;
const CLOSING: Readonly<Record<string, string>> = { '[': ']', '(': ')', '*': '*' };

export const withoutTags = (text: string, inTheirPlace = '') => text.replace(BRACKETED, inTheirPlace);

export const hasLetters = (text: string) => /[\p{L}\p{N}]/u.test(text);

/** For each word, whether it is inside a sound's name of several words. None goes on into another line. */
export function bracketRuns(words: readonly { readonly text: string; readonly segment: number }[]): boolean[] {
  const isInRun = words.map(() => false);
  let run: { from: number; segment: number; mark: string } | null = null;
  for (const [place, { text, segment }] of words.entries()) {
    if (run && run.segment !== segment) run = null;
    if (run) {
      if (!text.includes(run.mark)) continue;
      if (withoutTags(text) === text) isInRun.fill(true, run.from, place + 1);
      run = null;
      continue;
    }
    const opening = text.trimStart();
    const mark = CLOSING[opening.charAt(0)];
    if (mark && !opening.includes(mark, 1)) run = { from: place, segment, mark };
  }
  return isInRun;
}
