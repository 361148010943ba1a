import { useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import type { LiveStatus } from '../../../../shared/live/live-status.ts';
import { useStore } from '../../../stores/store.ts';
import { FavouriteButton } from '../../../streamers/favourite-button.tsx';
import { aboutStreamer } from '../../../streamers/last-live.ts';
import { StreamerRow } from '../../../streamers/streamer-row.tsx';
import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { MAX_TILES, session } from '../session/session.ts';
import { closeStream, openAlongside, showOnly } from '../streams/open-streams.ts';
import { railMessages } from './rail-messages.ts';

interface RailRowProps {
  streamer: Streamer;
  status: LiveStatus | undefined;
  /** Something more to do once a stream is opened. */
  onWatch?: (() => void) | undefined;
}

/** A streamer of the list: a press opens their stream alone, a button beside it alongside the others. */
export function RailRow({ streamer, status, onWatch }: RailRowProps) {
  const t = useT();
  const { id, name } = streamer;
  const isOpen = useStore(session).streamerIds.includes(id);
  // A list that stands for hours would tell old times.
  const [now, setNow] = useState(Date.now);
  const about = aboutStreamer(streamer, status, now, t);
  return (
    <StreamerRow
      streamer={streamer}
      status={status}
      detail={about}
      hint={t(streamMessages.watch, { name })}
      tooltip={status?.live ? null : about}
      on={isOpen}
      onPress={() => {
        showOnly([id]);
        onWatch?.();
      }}
      onEnter={() => setNow(Date.now())}
    >
      <FavouriteButton streamer={streamer} />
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
      title={t(isOpen ? railMessages.removeFromView : railMessages.openAlongside)}
      aria-label={t(isOpen ? railMessages.removeNamedFromView : railMessages.openNamedAlongside, { name })}
      onClick={onFirstClick(() => (isOpen ? closeStream(id) : openAlongside(id)))}
    >
      <Icon name={isOpen ? 'i-minus' : 'i-plus'} />
    </button>
  );
}
