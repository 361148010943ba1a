/*
 * Draws the narrow form of the rail: a column of faces, in the order chosen for the full list. A
 * press on a face opens that stream alone, and the small button beside it adds the stream to the
 * open ones or takes it away. Which faces appear depends on both the live status and the session's
 * open streams.
 */
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { StreamerAvatar } from '../../../frame/avatars/streamer-avatar.tsx';
import { useLiveCheck, useLiveStatus } from '../../../stores/live-status-mirror.ts';
import { useStore } from '../../../stores/store.ts';
import { type SortOrder, sortStreamers } from '../../../streamers/sort-streamers.ts';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { session } from '../session/session.ts';
import { showOnly } from '../streams/open-streams.ts';
import { LongList } from './long-list.tsx';
import { AlongsideButton } from './rail-row.tsx';

/** As the stylesheet has it. */
const FACE_PX = 46;

/** Only the faces of those who are live, or open. */
export function FoldedList({ streamers, order }: { streamers: readonly Streamer[]; order: SortOrder }) {
  const t = useT();
  const status = useLiveStatus();
  const check = useLiveCheck();
  const { streamerIds } = useStore(session);
  const { favourites, live, unchecked, offline } = sortStreamers(streamers, { status, check }, order, t.language);
  // Someone whose stream is open keeps a face even when not known to be live, at the end of the
  // column. Without this, a streamer who goes offline would vanish from here along with the button
  // that closes their stream.
  const open = [...unchecked, ...offline].filter(({ id }) => streamerIds.includes(id));
  return (
    <div className="sv-folded-list">
      <LongList items={[...favourites, ...live, ...open]} rowPx={FACE_PX}>
        {(streamer) => {
          // The button holds just a picture, so this text serves as its tooltip and as its name
          // for screen readers.
          const hint = t(streamMessages.watch, { name: streamer.name });
          return (
            <li key={streamer.id} data-on={streamerIds.includes(streamer.id) ? '' : undefined}>
              <button
                type="button"
                className="sv-face"
                title={hint}
                aria-label={hint}
                onClick={() => showOnly([streamer.id])}
              >
                <StreamerAvatar streamer={streamer} badge />
              </button>
              <AlongsideButton streamer={streamer} />
            </li>
          );
        }}
      </LongList>
    </div>
  );
}
