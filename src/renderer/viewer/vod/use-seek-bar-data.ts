import { useEffect, useState } from 'react';
import type { Site } from '../../../shared/links/site-hosts.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { CommentMention } from '../../../shared/vods/comment-mentions.ts';
import type { VodDetails } from '../../../shared/vods/vod-details.ts';

/** What the seek bar shows beside the pictures; null until it is known. Without it the bar is whole too. */
export function useSeekBarData(vodId: VodId, platform: Site) {
  const [details, setDetails] = useState<VodDetails | null>(null);
  const [comments, setComments] = useState<readonly CommentMention[] | null>(null);
  useEffect(() => {
    let isCurrent = true;
    const warn = (error: unknown) => console.warn("[vod] the seek bar's details are missing", error);
    strovia.vodDetails(vodId).then((answer) => isCurrent && setDetails(answer), warn);
    if (platform === 'youtube') strovia.vodComments(vodId).then((answer) => isCurrent && setComments(answer), warn);
    return () => {
      isCurrent = false;
    };
  }, [vodId, platform]);
  return { details, comments };
}
