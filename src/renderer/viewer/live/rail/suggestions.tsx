/*
 * Searches the sites for a typed name and offers the channels found that are not yet in the user's
 * accounts. A press adds one through the shared accounts store. The same store filters the offers,
 * so an added channel drops out of them once the accounts have changed. Until the search has an
 * answer, a spinner stands in place of the list.
 */
import { addStreamer, findStreamer } from '../../../../shared/accounts/streamers.ts';
import type { StreamerSearchResult } from '../../../../shared/live/streamer-search.ts';
import { StreamerAvatar } from '../../../frame/avatars/streamer-avatar.tsx';
import { newId } from '../../../frame/new-id.ts';
import { editAccounts, useAccounts } from '../../../stores/accounts-mirror.ts';
import { useSiteSearch } from '../../../streamers/import/use-site-search.ts';
import { streamerMessages } from '../../../streamers/streamer-messages.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { commonMessages } from '../../../words/common-messages.ts';
import { streamMessages } from '../../../words/stream-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { railMessages } from './rail-messages.ts';

/**
 * Works on the accounts handed to the callback, not on those the component last drew, so two quick
 * presses do not build on the same old list.
 */
const add = ({ platform, channel, name }: StreamerSearchResult) =>
  editAccounts((accounts) => {
    const outcome = addStreamer(accounts, { id: newId(), platform, channel, name });
    // A refused streamer leaves the accounts as they were, and nothing is reported to the user.
    return outcome.ok ? outcome.accounts : accounts;
  });

/** Where nobody of the list answers to a name: who does on the sites. */
export function Suggestions({ typed }: { typed: string }) {
  const t = useT();
  const accounts = useAccounts();
  const found = useSiteSearch(typed, true);
  // No result yet is not the same as an empty one: an empty array passes this check and ends in
  // the note that nobody matches.
  if (!found) {
    return (
      <p className="sv-note sv-rail-wait">
        <span className="sv-spinner" /> {t(streamMessages.searchingSites)}
      </p>
    );
  }
  // Without accounts it cannot be told who is already in the list, so nobody is offered.
  const offered = found.filter((channel) => accounts && !findStreamer(accounts, channel));
  // Reached when the sites know nobody by that name, and also when everybody they found is in the
  // list already.
  if (!offered.length) return <p className="sv-note sv-rail-wait">{t(streamMessages.noMatch)}</p>;
  return (
    <section>
      <h3>{t(railMessages.addStreamer)}</h3>
      <ul>
        {offered.map((channel) => {
          // The button that takes the press has no content of its own, so this text is its only
          // name. The row's key joins platform and channel because the same channel name can exist
          // on two platforms.
          const hint = t(streamerMessages.addNamedStreamer, { name: channel.name });
          return (
            <li key={`${channel.platform}:${channel.channel}`} className="sv-row sv-streamer-row">
              <button
                type="button"
                className="sv-row-press"
                title={hint}
                aria-label={hint}
                onClick={() => add(channel)}
              />
              <StreamerAvatar streamer={channel} photo={channel.avatarUrl} badge />
              <span className="sv-streamer-name">
                <b dir="auto">{channel.name}</b>
                {channel.live && <span className="sv-note">{t(commonMessages.live)}</span>}
              </span>
              <Icon name="i-plus" />
            </li>
          );
        })}
      </ul>
    </section>
  );
}
