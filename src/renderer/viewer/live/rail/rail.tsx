/*
 * Draws the panel of streamers and decides which of its forms to show. Open, it has a search
 * field, a choice of order and the list; folded, it has just faces. Whether it is open lives in
 * the shared session, the order is also kept in local storage, and the typed text and the dialog
 * belong to this component. A search that finds nobody in the list gives way to suggestions from
 * the sites.
 */
import './rail.css';
import { useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import type { Message } from '../../../../shared/words/message.ts';
import { useStore } from '../../../stores/store.ts';
import { matches, SORT_ORDERS, type SortOrder } from '../../../streamers/sort-streamers.ts';
import { streamerMessages } from '../../../streamers/streamer-messages.ts';
import { Dropdown } from '../../../widgets/dropdown.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { SearchField } from '../../../widgets/search-field.tsx';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { changeSession, session } from '../session/session.ts';
import { AllStreamersDialog } from './all-streamers-dialog.tsx';
import { FoldedList } from './folded-list.tsx';
import { keepOrder, keptOrder } from './kept-order.ts';
import { railMessages } from './rail-messages.ts';
import { StreamerList } from './streamer-list.tsx';
import { Suggestions } from './suggestions.tsx';
import { WatchGroups } from './watch-groups.tsx';

/**
 * Typed as a full record, so an order added to SortOrder does not compile until it has a label
 * here.
 */
const SORT_LABELS: Record<SortOrder, Message> = {
  viewers: railMessages.sortViewers,
  name: railMessages.sortName,
  game: railMessages.sortCategory,
  recent: railMessages.sortRecent,
};

/** The user's streamers beside the stage, to open them from. */
export function Rail({ streamers }: { streamers: readonly Streamer[] }) {
  const t = useT();
  const isOpen = useStore(session).rail;
  // Held here and not in the open part, so a search outlasts folding the rail. The folded list
  // ignores it and gets every streamer.
  const [typed, setTyped] = useState('');
  // The function itself is passed, not its result, so storage is read on the first render and not
  // on each one.
  const [order, setOrder] = useState(keptOrder);
  const [isShowingAll, setIsShowingAll] = useState(false);
  // Spaces alone count as no search: the list then stays whole, with its sections and the groups
  // above it.
  const found = typed.trim() ? streamers.filter((streamer) => matches(streamer, typed)) : streamers;
  // Names what a press will do, not how the rail stands now.
  const fold = t(isOpen ? railMessages.collapse : railMessages.showStreamers);
  // Written on the button while the rail is open. Folded, there is room for the icon alone, and
  // the text moves to its tooltip and label.
  const all = t(railMessages.allStreamers);
  return (
    <>
      <aside
        className="sv-card sv-rail"
        aria-label={t(streamerMessages.streamers)}
        data-folded={isOpen ? undefined : ''}
      >
        <header>
          {isOpen && <SearchField label={t(streamMessages.searchStreamers)} value={typed} onChange={setTyped} />}
          <button
            type="button"
            className="btn sv-quiet sv-icon"
            title={fold}
            aria-label={fold}
            aria-expanded={isOpen}
            onClick={() => changeSession({ rail: !isOpen })}
          >
            <Icon name={isOpen ? 'i-chev-l' : 'i-chev-r'} />
          </button>
        </header>
        {isOpen ? (
          <>
            <div className="sv-rail-sort">
              {t(railMessages.sort)}
              <Dropdown
                label={t(railMessages.sort)}
                value={order}
                options={SORT_ORDERS.map((value) => ({ value, label: t(SORT_LABELS[value]) }))}
                onChange={(next) => {
                  // Storage is for the next time the rail is made, the state for this one. A
                  // failing write is swallowed by keepOrder, so the new order takes effect here
                  // regardless.
                  keepOrder(next);
                  setOrder(next);
                }}
              />
            </div>
            {found.length > 0 || !typed.trim() ? (
              <StreamerList streamers={found} order={order} found={typed.trim() !== ''}>
                {!typed.trim() && streamers.length > 1 && <WatchGroups streamers={streamers} />}
              </StreamerList>
            ) : (
              <div className="sv-rail-list">
                <Suggestions typed={typed} />
              </div>
            )}
          </>
        ) : (
          <FoldedList streamers={streamers} order={order} />
        )}
        <footer>
          <button
            type="button"
            className={isOpen ? 'btn' : 'btn sv-quiet sv-icon'}
            title={isOpen ? undefined : all}
            aria-label={isOpen ? undefined : all}
            onClick={() => setIsShowingAll(true)}
          >
            <Icon name="i-users" />
            {isOpen && all}
          </button>
        </footer>
      </aside>
      {isShowingAll && <AllStreamersDialog streamers={streamers} onClose={() => setIsShowingAll(false)} />}
    </>
  );
}
