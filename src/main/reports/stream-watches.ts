import type { StreamWatch } from '../../shared/reports/stream-watch.ts';
import { recentIds } from './recent-ids.ts';
import { streamerProps, toTenth } from './streamer-props.ts';
import { trackUsage } from './track-usage.ts';

const OPEN_WATCHES_MAX = 24;
/** Shorter watches tell nothing. */
const WATCH_MIN_MS = 10_000;
/** How long after its last report a watch may still have gone on. */
const WATCH_END_MS = 10_000;
const FREEZE_MIN_MS = 250;

/** Why the page could not end its watches itself. */
export type CutShort = 'quit' | 'crashed' | 'asleep';

const open = new Map<string, { readonly watch: StreamWatch; readonly at: number }>();
const ended = recentIds();

/** Answers true when this watch was told of already, and has to go on as a new one. */
export function takeStreamWatch(watch: StreamWatch): boolean {
  const { watchId } = watch;
  if (ended.has(watchId)) return watch.ended === null;
  if (watch.ended) end(watch, 0, watch.ended);
  else if (open.has(watchId) || open.size < OPEN_WATCHES_MAX) open.set(watchId, { watch, at: performance.now() });
  return false;
}

/** Ends all watches, and answers how many there were. */
export function flushStreamWatches(reason: CutShort): number {
  const watches = [...open.values()];
  for (const { watch, at } of watches) end(watch, performance.now() - at, reason);
  return watches.length;
}

function end(watch: StreamWatch, silentMs: number, ending: string) {
  open.delete(watch.watchId);
  ended.add(watch.watchId);
  const streamer = streamerProps(watch.streamerId);
  const more = Math.min(silentMs, WATCH_END_MS);
  const watchedMs = watch.watchedMs + more;
  if (!streamer || watchedMs < WATCH_MIN_MS) return;

  const lastFreeze = watch.frozenMs === null ? 0 : watch.frozenMs + more;
  const counted = lastFreeze >= FREEZE_MIN_MS ? lastFreeze : 0;
  trackUsage('stream_watched', {
    ...streamer,
    seconds: Math.round(watchedMs / 1000),
    first_picture: watch.firstPictureMs === null ? null : toTenth(watch.firstPictureMs / 1000),
    freezes: watch.freezes + (counted ? 1 : 0),
    freeze_seconds: toTenth((watch.freezeMs + counted) / 1000),
    longest_freeze: toTenth(Math.max(watch.longestFreezeMs, counted) / 1000),
    behind_median: watch.behindMedian === null ? null : toTenth(watch.behindMedian),
    behind_worst: watch.behindWorst === null ? null : toTenth(watch.behindWorst),
    reconnects: watch.reconnects,
    recovered: watch.recovered,
    quality: watch.quality,
    auto: watch.auto,
    streams: watch.streams,
    reloads: watch.reloads,
    tried_again: watch.triedAgain,
    failed: watch.failed,
    ended: ending,
    continued: watch.continued,
  });
}
