import { useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import type { LiveStatus } from '../../../../shared/live/live-status.ts';
import { useStore } from '../../../stores/store.ts';
import { setFavourite } from '../../../streamers/set-favourite.ts';
import { StreamerRow } from '../../../streamers/streamer-row.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../../words/viewer-messages.ts';
import { MAX_TILES, session } from '../session.ts';
import { closeStream, openAlongside, showOnly } from '../streams/open-streams.ts';
import { lastLiveText } from './last-live.ts';

interface RailRowProps {
  streamer: Streamer;
  status: LiveStatus | undefined;
  /** Something more to do once a stream is opened. */
  onWatch?: (() => void) | undefined;
}

/** A streamer of the list: a press opens their stream alone, a button beside it alongside the others. */
export function RailRow({ streamer, status, onWatch }: RailRowProps) {
  const t = useT();
  const { id, name, platform, favourite } = streamer;
  const isOpen = useStore(session).streamerIds.includes(id);
  // A list that stands for hours would tell old times.
  const [now, setNow] = useState(Date.now);
  const lately = lastLiveText(status?.lastLiveAt, now, t);
  const isUnchecked = !status && platform !== 'youtube';
  const past = isUnchecked ? t(commonMessages.checking) : lately && t(viewerMessages.lastLive, { time: lately });
  const star = t(favourite ? viewerMessages.removeFavourite : viewerMessages.addFavourite);
  return (
    <StreamerRow
      streamer={streamer}
      status={status}
      detail={status?.live ? status.category : past}
      hint={t(viewerMessages.watch, { name })}
      on={isOpen}
      onPress={() => {
        showOnly([id]);
        onWatch?.();
      }}
      onEnter={() => setNow(Date.now())}
    >
      <button
        type="button"
        className="btn sv-quiet sv-icon sv-small"
        aria-pressed={favourite}
        title={star}
        aria-label={star}
        onClick={() => setFavourite(id, !favourite)}
      >
        <Icon name={favourite ? 'ph-star' : 'i-star'} />
      </button>
      <AlongsideButton streamer={streamer} />
    </StreamerRow>
  );
}

/** Adds a stream to those that are open, or takes it away again. */
export function AlongsideButton({ streamer: { id, name } }: { streamer: Streamer }) {
  const t = useT();
  const { streamerIds } = useStore(session);
  const isOpen = streamerIds.includes(id);
  if (!isOpen && (streamerIds.length === 0 || streamerIds.length >= MAX_TILES)) return null;
  return (
    <button
      type="button"
      className="btn sv-quiet sv-icon sv-small"
      title={t(isOpen ? viewerMessages.removeFromView : viewerMessages.openAlongside)}
      aria-label={t(isOpen ? viewerMessages.removeNamedFromView : viewerMessages.openNamedAlongside, { name })}
      onClick={() => (isOpen ? closeStream(id) : openAlongside(id))}
    >
      <Icon name={isOpen ? 'i-minus' : 'i-plus'} />
    </button>
  );
}
