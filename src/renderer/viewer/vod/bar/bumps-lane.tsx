/*
 * Draws the hills over the seek bar as one SVG from what `bumpsOf` chooses, with the replayed heat
 * first so that it lies behind the comments or clips.
 */
import { memo } from 'react';
import type { CommentMention } from '../../../../shared/vods/comment-mentions.ts';
import type { HeatPart, ViewerClip } from '../../../../shared/vods/vod-details.ts';
import { BUMP_HEIGHT, BUMP_WIDTH, bumpLine, bumpPath, bumpsOf } from './bumps.ts';

interface BumpsProps {
  duration: number;
  /**
   * `memo` compares these lists by identity, so a new array with equal content draws everything
   * again.
   */
  heat: readonly HeatPart[];
  comments: readonly CommentMention[];
  clips: readonly ViewerClip[];
}

/** What others found worth a comment, a clip or a second look, as hills along the VOD. */
export const BumpsDrawing = memo(function BumpsDrawing({ duration, ...sources }: BumpsProps) {
  const { front, replayed } = bumpsOf({ duration, ...sources });
  if (!front && !replayed) return null;
  // The fixed box is stretched to the bar without keeping its proportions; `non-scaling-stroke`
  // keeps the outline equally thick all the same.
  return (
    <svg viewBox={`0 0 ${BUMP_WIDTH} ${BUMP_HEIGHT}`} preserveAspectRatio="none" aria-hidden="true">
      {replayed && <path className="sv-bumps-replayed" d={bumpPath(replayed, duration)} />}
      {front && (
        <g data-source={front.source}>
          <path className="sv-bumps-area" d={bumpPath(front.points, duration)} />
          <path className="sv-bumps-line" d={bumpLine(front.points, duration)} vectorEffect="non-scaling-stroke" />
        </g>
      )}
    </svg>
  );
});
