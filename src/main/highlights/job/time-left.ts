import { PIECE_SECONDS } from '../../../shared/highlights/limits.ts';

const FINDING_SECONDS = 30;
const FINDING_LEAST_SECONDS = 5;
/** The pace of the last pieces counts when it is slower than that of all. */
const RECENT_PIECES = 3;

/** What the service may still need, so many ms after it got the last piece. */
export const secondsLeftGuess = (ms: number) =>
  Math.max(FINDING_LEAST_SECONDS, FINDING_SECONDS - Math.max(0, ms) / 1000);

/** How far the hearing of a VOD is. Moments are in ms of working time, lengths in seconds of the VOD. */
interface HearingProgress {
  readonly toHear: number;
  readonly heard: number;
  /** When the first piece began. */
  readonly began: number | null;
  /** When each piece was done. */
  readonly pieces: readonly { readonly at: number; readonly seconds: number }[];
  readonly fetch: { readonly done: number; readonly total: number; readonly since: number } | null;
  readonly now: number;
}

/** In seconds, until the highlights are found; null while nobody can say. */
export function highlightsTimeLeft(progress: HearingProgress): number | null {
  const { toHear, heard, pieces, fetch, now } = progress;
  const pace = paceOf(progress);
  const last = pieces.at(-1);
  if (pace === null || !last) return null;
  const rest = Math.max(0, toHear - heard);
  const sinceLast = Math.max(0, now - last.at);
  if (rest === 0) return secondsLeftGuess(sinceLast);
  // The time since the last piece counts for the one that is heard now, and for no other.
  const hearing = Math.max(rest * pace - sinceLast, Math.max(0, rest - PIECE_SECONDS) * pace);
  return Math.max(hearing, fetchingLeft(fetch, now, Math.min(rest, PIECE_SECONDS) * pace)) / 1000 + FINDING_SECONDS;
}

/** Until all is fetched, and the last piece heard. */
function fetchingLeft(fetch: HearingProgress['fetch'], now: number, lastPiece: number): number {
  if (!fetch || fetch.done <= 0 || fetch.done >= fetch.total) return 0;
  const rate = (now - fetch.since) / fetch.done;
  return Number.isFinite(rate) && rate > 0 ? (fetch.total - fetch.done) * rate + lastPiece : 0;
}

/** In ms for each second of the VOD. */
function paceOf({ began, pieces }: HearingProgress): number | null {
  const [first, last] = [pieces[0], pieces.at(-1)];
  if (began === null || !first || !last) return null;
  const since = (start: number) => {
    const seconds = pieces.slice(start + 1).reduce((sum, piece) => sum + piece.seconds, 0);
    return (last.at - (pieces[start]?.at ?? 0)) / seconds;
  };
  const pace =
    pieces.length === 1
      ? (first.at - began) / Math.max(1, first.seconds)
      : Math.max(since(0), since(Math.max(0, pieces.length - 1 - RECENT_PIECES)));
  return Number.isFinite(pace) && pace >= 0 ? pace : null;
}
