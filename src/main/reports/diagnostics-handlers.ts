/*
 * Routes the page's reports to the code that counts, logs or sends them. Some handlers are
 * functions of other modules passed on unchanged, while the rest shape their arguments here first.
 * A file drop becomes a line in the activity log and the console, not a usage event.
 */
import type { reportRequests } from '../../bridge/channels/reports.ts';
import type { Handlers } from '../core/handlers.ts';
import { logActivity } from './activity-log.ts';
import { fileDropLine } from './file-drop-line.ts';
import { reportStreamPopOut, reportStreamReload } from './stream-tiles.ts';
import { takeStreamWatch } from './stream-watches.ts';
import { sendSupportReport } from './support-report.ts';
import { setUsageSessionId, trackUsage } from './track-usage.ts';
import { countStalls } from './ui-performance.ts';
import { pasteRefusedProps } from './usage-link.ts';
import { reportVodVisit } from './vod-visits.ts';

/** What the page tells of its screens. The channel table has checked every field. */
export const diagnosticsHandlers: Handlers<keyof typeof reportRequests> = {
  supportReport: sendSupportReport,
  reportFacecam: (edit) => trackUsage('facecam_edited', edit),
  reportFileDrop: (drop) => {
    const line = fileDropLine(drop);
    logActivity(line);
    console.info(`[drop] ${line}`);
  },
  reportPasteRefused: (text) => {
    const props = pasteRefusedProps(text);
    if (props) trackUsage('link_paste_refused', props);
  },
  reportStalls: countStalls,
  reportStreamPopOut,
  reportStreamReload,
  reportStreamWatch: takeStreamWatch,
  reportView: (screen, sessionId, vod) => {
    // The id has to be set first: trackUsage stamps the event with the session known at that
    // moment.
    setUsageSessionId(sessionId);
    // Only the viewer sends a vod; other screens leave the key out.
    trackUsage('screen_viewed', screen === 'viewer' ? { screen, vod } : { screen });
  },
  reportVod: reportVodVisit,
};
