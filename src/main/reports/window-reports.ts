import type { AppWindow } from '../../platform/app-window.ts';
import { reportPageFailures } from './crash-reports.ts';
import { type CutShort, flushStreamWatches } from './stream-watches.ts';
import { flushUsage, trackUsage, trackUsageOnce } from './track-usage.ts';
import { eventToken } from './usage-props.ts';
import { endVodVisit } from './vod-visits.ts';

/** Tells how a window and its page fare. What was watched in it ends with it. */
export function reportOnWindow(window: AppWindow) {
  reportPageFailures(window);
  window.on('crashed', ({ reason, exitCode }) => {
    endWatching('crashed');
    trackUsage('window_crashed', { reason: eventToken(reason), exitCode });
  });
  window.on('hanging', () => trackUsageOnce('window_unresponsive', 'window_unresponsive'));
  window.on('closed', () => {
    if (endWatching('quit') > 0) flushUsage();
  });
}

/** Answers how much there was to end. */
const endWatching = (reason: CutShort) => flushStreamWatches(reason) + endVodVisit(reason);
