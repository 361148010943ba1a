import type { VodVisitEvent, VodVisitState } from '../../shared/reports/vod-visit.ts';
import { recentIds } from './recent-ids.ts';
import { toTenth } from './streamer-props.ts';
import { trackUsage } from './track-usage.ts';

/** How an open VOD plays. */
export interface VodPlayback {
  readonly site: string;
  readonly playback: string;
  /** The broadcast still goes on. */
  readonly growing: boolean;
}

interface Visit {
  readonly id: string;
  readonly vodId: string;
  readonly since: number;
  started: boolean;
  failed: boolean;
  /** What the page said last of how the visit goes. */
  done: Done | null;
}

type Done = Omit<VodVisitState, 'name' | 'visit' | 'left'>;

const NOTHING_DONE = {
  marked: 0,
  by_clip: 0,
  by_hand: 0,
  by_highlight: 0,
  saved: 0,
  saving: 0,
  unsaved: 0,
  restored: 0,
  clip_length: 0,
};

let current: Visit | null = null;
const ended = recentIds();
let playbackOf = (_vodId: string): VodPlayback | null => null;

/** Whoever opens VODs says how they play. */
export const lookUpVodPlayback = (lookUp: typeof playbackOf) => {
  playbackOf = lookUp;
};

export function reportVodVisit(vodId: string, event: VodVisitEvent) {
  if (ended.has(event.visit)) return;
  if (current?.id !== event.visit) {
    endVodVisit('other');
    current = { id: event.visit, vodId, since: performance.now(), started: false, failed: false, done: null };
  }
  if (event.name === 'vod_visit') {
    const { name, visit, left, ...done } = event;
    current.done = done;
    if (left) endVodVisit(left);
    return;
  }
  const { name, ...props } = event;
  const once = name === 'vod_started' ? 'started' : 'failed';
  if (current[once]) return;
  current[once] = true;
  trackUsage(name, { ...siteProps(vodId), ...props });
}

/** Tells of the open visit that it is over, and answers how many there were: one or none. */
export function endVodVisit(reason: string): number {
  if (!current) return 0;
  const { id, vodId, since, started, failed } = current;
  const done = current.done ?? { ...NOTHING_DONE, back: false, started, failed };
  current = null;
  ended.add(id);
  trackUsage('vod_left', {
    ...siteProps(vodId),
    ...done,
    visit: id,
    started: done.started || started,
    seconds: toTenth((performance.now() - since) / 1000),
    to: reason,
  });
  return 1;
}

function siteProps(vodId: string) {
  const playback = playbackOf(vodId);
  return playback ? { ...playback, gone: false } : { site: null, playback: null, growing: null, gone: true };
}
