import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import type { SegmentFile } from '../../hls/segment-runs.ts';
import { askFacecamProcess } from '../analysis-process.ts';
import { whenTemplateKeepsFacecam } from '../prefetch-facecams.ts';
import { type LiveSession, sessionStreamerId } from './live-cams.ts';
import { forgetQueue, pushLiveSegments } from './push-segments.ts';
import { forgetSearches, searchLiveCams } from './search-live-cams.ts';

const LIVE_RECENT_MAX = 30;

/** Where the recordings tell of themselves. */
interface Recordings {
  readonly onSegmentSaved: (listener: (recordingId: string, segment: SegmentFile) => void) => void;
  readonly onRecordingEnded: (listener: (recordingId: string) => void) => void;
  readonly recordingStreamer: (recordingId: string) => Pick<Streamer, 'platform' | 'channel'> | null;
}

const sessions = new Map<string, LiveSession>();

/** Follows the cams of every stream that is recorded, so that a clip of it has them at once. */
export function startLiveFacecams({ onSegmentSaved, onRecordingEnded, recordingStreamer }: Recordings) {
  onSegmentSaved((id, segment) => {
    const streamer = recordingStreamer(id);
    const session = sessions.get(id) ?? (streamer && { id, streamer, recent: [], found: [] });
    if (!session) return;
    sessions.set(id, session);
    session.recent = [...session.recent, segment].slice(-LIVE_RECENT_MAX);
    // Who doesn't want facecams in their clips needn't pay for the search.
    void whenTemplateKeepsFacecam(sessionStreamerId(session), () => {
      void searchLiveCams(session);
      return pushLiveSegments(session, [segment]);
    });
  });
  onRecordingEnded((id) => {
    sessions.delete(id);
    forgetQueue(id);
    forgetSearches(id);
    void askFacecamProcess('live-stop', { session: id });
  });
}
