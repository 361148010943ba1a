/*
 * Sorts streamers into sections and draws them as rows, or as one run without headings when they
 * answer to a search. Sorting uses the live status, which is frozen while the pointer is over the
 * list so that no row slips away under a click. The rows themselves still get the newest status.
 * Each section goes through a LongList, which draws just the rows in view and needs them to be of
 * one height.
 */
import { type ReactNode, useRef, useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { useFlip } from '../../../frame/avatars/use-flip.ts';
import { useLiveCheck, useLiveStatus } from '../../../stores/live-status-mirror.ts';
import { type SortOrder, sortStreamers } from '../../../streamers/sort-streamers.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { LongList } from './long-list.tsx';
import { railMessages } from './rail-messages.ts';
import { RailRow } from './rail-row.tsx';

/** As the stylesheet has it. */
const ROW_PX = 46;

interface StreamerListProps {
  streamers: readonly Streamer[];
  order: SortOrder;
  /** They answer to a search: all in one list, the live ones first. */
  found?: boolean;
  /**
   * Handed down to each row, which calls it after opening the stream.
   */
  onWatch?: () => void;
  /** Stands above the streamers. */
  children?: ReactNode;
}

/** Streamers by whether they are live. While the pointer is over them, nobody changes places. */
export function StreamerList({ streamers, order, found = false, onWatch, children }: StreamerListProps) {
  const t = useT();
  const list = useRef<HTMLDivElement>(null);
  const status = useLiveStatus();
  const check = useLiveCheck();
  // The status and check as they were when the pointer came in, or null while it is elsewhere.
  const [resting, setResting] = useState<{ status: typeof status; check: typeof check } | null>(null);
  // True just while places may change and no search is on: a search swaps whole rows in and out
  // with each letter.
  useFlip(list, resting === null && !found);
  // Decides places only. Someone who goes offline under the pointer keeps their place among the
  // live until it leaves, while their row is already given the new status.
  const known = resting ?? { status, check };
  const sections = sortStreamers(streamers, known, order, t.language);
  const { favourites, live, unchecked, offline } = sections;
  // In a search the four groups are joined into this last section, and the sections above are left
  // out. Otherwise it holds just the offline ones, as the others have places of their own.
  const last = found ? [...favourites, ...live, ...unchecked, ...offline] : offline;
  // Takes the current status, not the frozen one, so viewers and titles stay fresh while the order
  // rests.
  const rows = (some: readonly Streamer[]) => (
    <LongList items={some} rowPx={ROW_PX}>
      {(streamer) => <RailRow key={streamer.id} streamer={streamer} status={status?.[streamer.id]} onWatch={onWatch} />}
    </LongList>
  );
  return (
    <div
      ref={list}
      className="sv-rail-list"
      onPointerEnter={() => setResting({ status, check })}
      onPointerLeave={() => setResting(null)}
    >
      {children}
      {!found && favourites.length > 0 && (
        <section>
          <h3>
            {t(railMessages.favourites)} <span>{favourites.length}</span>
          </h3>
          {rows(favourites)}
        </section>
      )}
      {!found && live.length > 0 && (
        <section>
          <h3>
            {t(commonMessages.live)} <span>{live.length}</span>
          </h3>
          {rows(live)}
        </section>
      )}
      {check.offline && <p className="sv-note sv-rail-wait">{t(commonMessages.youreOffline)}</p>}
      {!check.offline && !found && unchecked.length > 0 && (
        <p className="sv-note sv-rail-wait">
          <span className="sv-spinner" /> {t(railMessages.checkingMore, { count: unchecked.length })}
        </p>
      )}
      {/* Whom a site told nothing about can be live all the same. */}
      {!found && check.ready && unchecked.length > 0 && <section>{rows(unchecked)}</section>}
      {last.length > 0 && (
        <section>
          {!found && (
            <h3>
              {t(streamMessages.offline)} <span>{offline.length}</span>
            </h3>
          )}
          {rows(last)}
        </section>
      )}
    </div>
  );
}
