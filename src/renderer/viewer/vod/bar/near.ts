import type { CommentMention } from '../../../../shared/vods/comment-mentions.ts';
import type { ViewerClip } from '../../../../shared/vods/vod-details.ts';
import { middleOf } from './bumps.ts';

/** What belongs to a time that the pointer is on: about as much as one hill covers. */

const isNear = (one: number, other: number, duration: number) => Math.abs(one - other) <= duration / 30;

interface CommentsNear {
  /** How many different comments. */
  readonly comments: number;
  /** Those with words, most liked first. One that names several times is there once. */
  readonly quotes: readonly CommentMention[];
  /** The time that the most liked one names. */
  readonly at: number | null;
}

export function commentsNear(mentions: readonly CommentMention[], duration: number, time: number): CommentsNear {
  const near = mentions.filter((mention) => isNear(mention.time, time, duration));
  const byLikes = near.toSorted((one, other) => other.likes - one.likes);
  const quoted = new Set(['']);
  const away = (mention: CommentMention) => Math.abs(mention.time - time);
  const [top] = byLikes
    .filter(({ likes }) => likes === byLikes[0]?.likes)
    .toSorted((one, other) => away(one) - away(other));
  return {
    comments: new Set(near.map(({ comment }) => comment)).size,
    quotes: byLikes.filter(({ quote }) => !quoted.has(quote) && quoted.add(quote)),
    at: top?.time ?? null,
  };
}

export const clipsNear = (clips: readonly ViewerClip[], duration: number, time: number) =>
  clips.filter((clip) => isNear(middleOf(clip), time, duration)).toSorted((one, other) => other.views - one.views);
