/*
 * Lists the watch groups that can be opened now, and lets the user open, delete or create them.
 * Accounts and live status come from their mirrors and are matched with the given streamers at
 * each render, so readiness is worked out anew and not stored. A press on a row hands the ready
 * members' ids to `showOnly`; the trash button edits the accounts, and the button in the heading
 * opens the dialog for a new group.
 */
import { useState } from 'react';
import type { Streamer, WatchGroup } from '../../../../shared/accounts/accounts-document.ts';
import type { LiveStatus } from '../../../../shared/live/live-status.ts';
import { TELLS_STATUS } from '../../../../shared/live/telling-sites.ts';
import { StreamerAvatar } from '../../../frame/avatars/streamer-avatar.tsx';
import { editAccounts, useAccounts } from '../../../stores/accounts-mirror.ts';
import { useLiveStatus } from '../../../stores/live-status-mirror.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { session } from '../session/session.ts';
import { showOnly } from '../streams/open-streams.ts';
import { NewGroupDialog } from './new-group-dialog.tsx';
import { railMessages } from './rail-messages.ts';

/**
 * Keyed by streamer id. With null nobody counts as live, so only members on sites that don't tell
 * are ready.
 */
type Statuses = Readonly<Record<string, LiveStatus>> | null;

/** The members who are live, most viewers first, and those of sites that don't tell: they are simply tried. */
const readyMembers = ({ streamerIds }: WatchGroup, streamers: readonly Streamer[], status: Statuses) =>
  streamers
    .filter(({ id, platform }) => streamerIds.includes(id) && (status?.[id]?.live || !TELLS_STATUS[platform]))
    .sort((one, other) => (status?.[other.id]?.viewers ?? 0) - (status?.[one.id]?.viewers ?? 0));

/**
 * Compares ids, so it doesn't matter whether the accounts passed in still hold this very object.
 * The streamers themselves stay.
 */
const remove = (group: WatchGroup) =>
  editAccounts((accounts) => ({
    ...accounts,
    watchGroups: accounts.watchGroups.filter(({ id }) => id !== group.id),
  }));

/** Streamers who open together, as far as at least two of them are ready. */
export function WatchGroups({ streamers }: { streamers: readonly Streamer[] }) {
  const t = useT();
  const status = useLiveStatus();
  // The dialog is mounted only while this is true, so each opening starts with fresh state and
  // with the streams that the session holds then.
  const [isMaking, setIsMaking] = useState(false);
  // Without accounts there are no groups. One with fewer than two ready members is merely hidden:
  // it stays in the accounts, and the number in the heading leaves it out.
  const groups = (useAccounts()?.watchGroups ?? [])
    .map((group) => {
      const members = readyMembers(group, streamers, status);
      // Ready is not the same as live: with two members live and a third on a site that doesn't
      // tell, the row opens three streams but notes two as live.
      return { group, members, live: members.filter(({ id }) => status?.[id]?.live).length };
    })
    .filter(({ members }) => members.length > 1);
  return (
    <section>
      <h3>
        {t(railMessages.groups)} <span>{groups.length}</span>
        <button
          type="button"
          className="btn sv-quiet sv-small"
          title={t(railMessages.createAGroup)}
          onClick={() => setIsMaking(true)}
        >
          <Icon name="i-plus" />
          {t(railMessages.new)}
        </button>
      </h3>
      <ul>
        {groups.map(({ group, members, live }) => (
          <li key={group.id} className="sv-row sv-streamer-row">
            <button
              type="button"
              className="sv-row-press"
              title={t(railMessages.watchAll, { count: members.length })}
              aria-label={`${group.name}: ${t(railMessages.watchAll, { count: members.length })}`}
              onClick={() => showOnly(members.map(({ id }) => id))}
            />
            <span className="sv-group-faces">
              {members.slice(0, 3).map((streamer) => (
                <StreamerAvatar key={streamer.id} streamer={streamer} />
              ))}
            </span>
            <span className="sv-streamer-name">
              <b dir="auto">{group.name}</b>
              {live > 0 && <span className="sv-note">{t(railMessages.liveCount, { count: live })}</span>}
            </span>
            <span className="sv-row-actions">
              <button
                type="button"
                className="btn sv-quiet sv-icon sv-small sv-danger"
                title={t(railMessages.deleteGroup)}
                aria-label={t(railMessages.deleteNamed, { name: group.name })}
                onClick={() => remove(group)}
              >
                <Icon name="i-trash" />
              </button>
            </span>
          </li>
        ))}
      </ul>
      {isMaking && (
        <NewGroupDialog
          streamers={streamers}
          picked={session.current().streamerIds}
          onClose={() => setIsMaking(false)}
        />
      )}
    </section>
  );
}
