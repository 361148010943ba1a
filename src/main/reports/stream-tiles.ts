/*
 * Turns reloads and pop-outs of stream tiles into usage events, and drops both when the streamer
 * is no longer known.
 */
import type { StreamPopOut, StreamReload } from '../../shared/reports/stream-tile.ts';
import { streamerProps, wholeSeconds } from './streamer-props.ts';
import { trackUsage } from './track-usage.ts';

/**
 * The named fields are taken out so that the rest can be passed on unchanged; still is sent only
 * while playing, and failure only after failing.
 */
export function reportStreamReload({ streamerId, forMs, stillMs, failure, ...reload }: StreamReload) {
  const streamer = streamerProps(streamerId);
  if (!streamer) return;
  trackUsage('stream_reloaded', {
    ...streamer,
    ...reload,
    seconds: wholeSeconds(forMs),
    still: reload.state === 'playing' && stillMs !== null ? wholeSeconds(stillMs) : null,
    failure: reload.state === 'failed' ? failure : null,
  });
}

export function reportStreamPopOut({ streamerId, ms, from }: StreamPopOut) {
  const streamer = streamerProps(streamerId);
  if (streamer) trackUsage('stream_popped_out', { ...streamer, from, seconds: wholeSeconds(ms) });
}
