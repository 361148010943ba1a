import type { HighlightUsageEvent } from '../../../../shared/highlights/usage-events.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';

/** Nothing waits for it, and nothing is lost without it. */
export function reportHighlight(vodId: VodId, event: HighlightUsageEvent) {
  strovia.reportHighlight(vodId, event).catch(() => {});
}

export const tenths = (seconds: number) => Math.round(seconds * 10) / 10;
export const sinceSeconds = (at: number, now: number) => Math.max(0, Math.round((now - at) / 1000));
