import { clamp } from '../../../../shared/clamp.ts';
import type { Clip } from '../../../../shared/project/clip.ts';
import { clipEnd, timelineAt } from '../../../../shared/project/time.ts';
import type { Film } from './film.ts';
import { MAX_LEAD } from './hand-back.ts';
import type { Staging } from './staging.ts';

/** How far a video may be off the playhead when the playhead arrives in its piece, in seconds. */
const CUT_SLACK = 0.06;
/** This near to its end, a piece is over: a video stops short of it. */
const END_SLACK = 0.03;
/** A video that is to go from the screen is seen there for some steps more, and must not come past its piece. */
const STEPS_TO_GO = 3;
/** A window that was out of sight for a while comes back with one long step, which must not end a piece early. */
const MOST_TO_GO = 0.5;

/** How the playhead came into the piece that it is in, and where it leaves it. */
interface Passage {
  /** This is its first moment there. */
  isFirst: boolean;
  /** A copy held the place until now, which may have sent the video ahead. */
  fromCopy: boolean;
  /** No other piece follows at once. */
  intoGap: boolean;
}

export interface Lead {
  /** Where the playhead goes. */
  time: number;
  /** It follows the video of the piece that it is in. */
  isFollowing?: true;
  /** The video is elsewhere: it is sought to the playhead, which waits for it. */
  isLost?: true;
}

/**
 * While a video plays in the main picture, the playhead follows it, so that picture and sound never drift apart.
 * Everywhere else it moves on by the seconds that passed.
 */
export function nextTime(
  { clip, window, held }: Pick<Staging, 'clip' | 'window' | 'held'>,
  time: number,
  step: number,
  film: Film | undefined,
  passage: Passage,
): Lead {
  // What a video can't play must not hold the playhead.
  if (!clip || !film || film.paused || film.error) return { time: time + step };
  // A copy may stand in for a video that is still in another file.
  if (held || (window && (film.seeking || film.ended))) return { time: time + step };
  const at = timelineAt(clip, film.currentTime);
  if (isElsewhere(clip, at, time, passage)) return { time, isFollowing: true, isLost: true };
  // A video that comes a little late is waited for. Back in the piece before, it would have to change its file again.
  if (window) return { time: Math.max(time, at), isFollowing: true };
  const slack = passage.intoGap ? clamp(STEPS_TO_GO * step, END_SLACK, MOST_TO_GO) : END_SLACK;
  const isOver = Math.abs(clipEnd(clip) - at) <= slack;
  return { time: isOver ? clipEnd(clip) : Math.max(clip.start, at), isFollowing: true };
}

function isElsewhere(clip: Clip, at: number, time: number, { isFirst, fromCopy }: Passage): boolean {
  const off = at - time;
  const strayed = fromCopy ? off < -CUT_SLACK || off > MAX_LEAD + CUT_SLACK : Math.abs(off) > CUT_SLACK;
  return at < clip.start - CUT_SLACK || (isFirst && strayed);
}
