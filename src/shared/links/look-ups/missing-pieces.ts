/** As many may be missing anywhere without anybody minding. */
const FEW = 3;

/**
 * Listens to yt-dlp, which goes on without the pieces of a video that it doesn't get. Answers whether the site has broken
 * off: addresses may end while a download goes on, and then all that is left is refused.
 */
export function hearMissingPieces(): (said: string) => boolean {
  let unfinished = '';
  let last = 0;
  let missing = 0;
  let isBroken = false;
  return (said) => {
    const lines = (unfinished + said).split('\n');
    unfinished = lines.pop() ?? '';
    for (const line of lines) {
      const [, what, number] = /\b(Total fragments:|Skipping fragment) (\d+)/.exec(line) ?? [];
      if (what === 'Total fragments:') [last, missing] = [Number(number), 0];
      if (what !== 'Skipping fragment') continue;
      missing += 1;
      // Lists of pieces may name one more than there is.
      isBroken ||= missing > FEW || (missing > 1 && Number(number) === last);
    }
    return isBroken;
  };
}
