import type { ClipRecord } from '../../../../shared/clips/clips-document.ts';
import { MOMENTS_PER_VOD, type RememberedMoment } from '../../../../shared/vods/remembered-moments.ts';
import { inVodOrder, type VodMark } from './vod-mark.ts';

/** A mark with all that is known of it, and what stays of it once it is saved. */
export interface VodMoment extends VodMark {
  /** The user's words. A saved moment goes by its clip's note. */
  readonly title: string;
  /** What was seen when it was marked; shown in this run. */
  readonly frame: string | null;
  /** The same, small enough to be remembered. */
  readonly picture: string | null;
  /** Once it is saved. */
  readonly clipId: string | null;
  /** How likely the highlight was that it was taken from. */
  readonly level?: 'very-likely' | 'likely' | 'maybe';
}

/** The moments that a save still has to get. */
export interface SaveBatch {
  /** Which of them is being got, from 1. */
  readonly n: number;
  readonly count: number;
  readonly getting: number;
  /** How long that one is. */
  readonly seconds: number;
  readonly waiting: readonly number[];
}

type Clips = readonly Pick<ClipRecord, 'id' | 'removedAt' | 'note'>[] | null;

export type MomentStatus = 'saved' | 'getting' | 'next' | 'marked';

export function momentStatus({ id, clipId }: VodMoment, batch: SaveBatch | null): MomentStatus {
  if (clipId) return 'saved';
  if (batch?.getting === id) return 'getting';
  return batch?.waiting.includes(id) ? 'next' : 'marked';
}

/** What is being got, or is saved, keeps its range. */
export const isMovable = (moment: VodMoment, batch: SaveBatch | null) =>
  ['marked', 'next'].includes(momentStatus(moment, batch));

const clipOf = ({ clipId }: VodMoment, clips: Clips) => clips?.find(({ id }) => id === clipId);

/** The moments in the VOD's order, without those whose clip has left the library. While that isn't read, all. */
export const shownMoments = (moments: readonly VodMoment[], clips: Clips) =>
  inVodOrder(
    moments.filter((moment) => {
      if (!moment.clipId || !clips) return true;
      const clip = clipOf(moment, clips);
      return clip !== undefined && clip.removedAt === null;
    }),
  );

export const titleOf = (moment: VodMoment, clips: Clips) => clipOf(moment, clips)?.note || moment.title;

/** What the next visit is to find. Marks go before saved moments when there are too many, and new ones before old ones. */
export function momentsToRemember(moments: readonly VodMoment[], clips: Clips): RememberedMoment[] {
  const marks = moments.filter(({ clipId }) => !clipId).slice(0, MOMENTS_PER_VOD);
  const saved = moments.filter((moment) => moment.clipId && !clipOf(moment, clips)?.removedAt);
  const kept = saved.slice(Math.max(0, saved.length - (MOMENTS_PER_VOD - marks.length)));
  return inVodOrder([...marks, ...kept]).map(({ start, end, title, picture, clipId }) => ({
    start,
    end,
    title: clipId ? '' : title,
    picture,
    clipId,
  }));
}

export const rememberedBack = (remembered: readonly RememberedMoment[], newId: () => number): VodMoment[] =>
  remembered.map(({ start, end, title, picture, clipId }) => ({
    id: newId(),
    start,
    end,
    title: title.trim() ? title : '',
    frame: picture,
    picture,
    clipId,
  }));
