import { failureReason } from '../../../shared/words/failure.ts';
import { accountsNow } from '../../accounts/accounts-store.ts';
import type { Handlers } from '../../core/handlers.ts';
import { trackUsage, trackUsageOnce } from '../../reports/track-usage.ts';
import { finishQuality, prepareQuality, qualitiesOf } from './change-quality.ts';
import { openLiveStream, stopOpening } from './open-stream.ts';
import { findStream } from './open-streams.ts';

type Served =
  'openStream' | 'closeStream' | 'streamQualities' | 'setStreamQuality' | 'finishStreamQuality' | 'bufferStatus';

export const streamHandlers: Handlers<Served> = {
  openStream: async (streamerId, maxHeight) => {
    const streamer = accountsNow().streamers.find(({ id }) => id === streamerId);
    if (!streamer) return { ok: false, reason: 'not-found' };
    const channel = `${streamer.platform}/${streamer.channel}`;
    const told = { site: streamer.platform, channel };
    const reportRefusal = (reason: string, failure: string | null) =>
      trackUsageOnce(`stream_open_failed ${channel} ${reason}`, 'stream_open_failed', { ...told, reason, failure });
    try {
      const answer = await openLiveStream(streamer, maxHeight);
      if (answer.ok) trackUsage('stream_opened', told);
      else reportRefusal(answer.reason, null);
      return answer;
    } catch (error) {
      // The user has closed the tile meanwhile.
      if ((error as Error).name !== 'AbortError') reportRefusal('failed', failureReason(error));
      throw error;
    }
  },
  closeStream: (id) => {
    stopOpening(id);
    void findStream(id)?.close();
  },
  streamQualities: (id) => qualitiesOf(id),
  setStreamQuality: (id, quality, remember = true) => prepareQuality(id, quality, remember),
  finishStreamQuality: (id, gen, kept) => finishQuality(id, gen, kept),
  bufferStatus: (ids) =>
    Object.fromEntries(
      ids.flatMap((id) => {
        const stream = findStream(id);
        return stream ? [[id, stream.recording?.status ?? NOT_RECORDED] as const] : [];
      }),
    ),
};

const NOT_RECORDED = { ranges: [], lowered: null, struggling: false, failure: null };
