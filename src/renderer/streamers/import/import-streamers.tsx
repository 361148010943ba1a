/*
 * Lets the user tick and untick their streamers and add new ones by name or address. One typed
 * text drives it all: it filters the stored list, is read as a channel, and goes to the site
 * search unless it looks like an address. Ticks are written through useTicks, which also decides
 * who counts as the user's own and so is left out of the found channels and the offer. Adding
 * somebody empties the field, which settles the ticks and starts the lists afresh.
 */
import './import-streamers.css';
import { useEffect, useState } from 'react';
import { accountMessages } from '../../../shared/accounts/account-messages.ts';
import type { AccountsDocument } from '../../../shared/accounts/accounts-document.ts';
import { streamerKey, typedChannel } from '../../../shared/accounts/streamers.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useSignInStatus } from '../../stores/status-mirrors.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useInSteps } from '../../widgets/in-steps.tsx';
import { SearchField } from '../../widgets/search-field.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { holds } from '../../words/fold.ts';
import { streamMessages } from '../../words/stream-messages.ts';
import { useT } from '../../words/use-t.ts';
import { type Channel, StreamerLine, StreamerTick } from '../streamer-line.tsx';
import { streamerMessages } from '../streamer-messages.ts';
import { bestMatch } from './best-match.ts';
import { Follows } from './follows.tsx';
import { FoundChannels } from './found-channels.tsx';
import { ownChannel } from './own-channel.ts';
import { useSiteSearch } from './use-site-search.ts';
import { useTicks } from './use-ticks.ts';

/** The user's streamers, each with a tick, under a field that finds them and others on the sites. */
export function ImportStreamers() {
  const accounts = useAccounts();
  // Nothing is drawn until the accounts are there, so the hooks in Lists can count on a document
  // from their first run.
  return accounts && <Lists accounts={accounts} />;
}

function Lists({ accounts }: { accounts: AccountsDocument }) {
  const t = useT();
  const own = ownChannel(useSignInStatus());
  const ticks = useTicks(accounts);
  const [typed, setTyped] = useState('');
  /** Enter was pressed before the sites had answered. */
  const [isAwaited, setIsAwaited] = useState(false);
  const text = typed.trim();
  const named = text ? typedChannel(text) : null;
  // A slash or a dot marks an address. It skips the site search, whose answer is then an empty
  // list at once instead of null.
  const isLink = /[/.]/.test(text);
  const answer = useSiteSearch(text, !isLink);
  const found = answer?.filter((channel) => !ticks.isOwn(channel)) ?? [];

  // If kick.com/ann is read as the channel ann, the list is filtered by "ann", since the whole
  // address would match no name.
  const wanted = named?.ok ? named.channel : text;
  const names = new Intl.Collator(t.language, { numeric: true });
  // The filter returns a new array, so sorting in place leaves ticks.own as it was.
  const listed = ticks.own
    .filter(({ name, channel }) => holds(`${name} ${channel}`, wanted))
    .sort((one, other) => names.compare(one.name, other.name));
  const { shown, end } = useInSteps(listed, 60);

  const isNamed = (channel: Channel) => named?.ok === true && streamerKey(channel) === streamerKey(named);
  // A name that the sites know is offered as they write it.
  const candidate = text ? named?.ok && answer && !answer.some(isNamed) && named : own;
  // Somebody already in the list, ticked or just unticked, has a line there and is not offered a
  // second time.
  const offered = candidate && !ticks.isOwn(candidate) ? candidate : null;
  // This is whom Enter adds. While the text still matches listed streamers, only a found channel
  // with exactly the typed key will do, so a loose match is not added by accident.
  const first = isLink || !listed.length ? bestMatch(wanted, found, offered) : found.find(isNamed);
  // The offer stands on top when it is what Enter would take; otherwise it comes below the found
  // channels.
  const leads = !text || isLink || (offered !== null && first === offered);

  // A new text drops a waiting Enter, which was meant for the old one.
  const change = (next: string) => {
    setTyped(next);
    setIsAwaited(false);
    ticks.settle();
  };
  const add = (channel: Channel) => {
    ticks.tick([channel]);
    change('');
  };
  // Without a dependency list this runs after every render and so sees the current answer and
  // first. Clearing isAwaited before adding keeps one Enter from adding twice; when nothing fits,
  // the text stays in the field.
  useEffect(() => {
    if (!isAwaited || !answer) return;
    setIsAwaited(false);
    if (first) add(first);
  });

  const offer = offered && (
    <div className="sv-row">
      <StreamerLine streamer={offered} photo={offered === own ? own.photo : null}>
        <button
          type="button"
          className="btn sv-small"
          aria-label={t(streamerMessages.addNamedStreamer, { name: offered.name })}
          onClick={() => add(offered)}
        >
          <Icon name="i-plus" />
          {t(commonMessages.add)}
        </button>
      </StreamerLine>
    </div>
  );
  return (
    <div className="sv-import">
      <SearchField
        label={t(accountMessages.typeChannel)}
        data-autofocus
        value={typed}
        onChange={change}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || !typed) return;
          event.preventDefault();
          setIsAwaited(true);
        }}
      />
      {leads && offer}
      <Follows typed={text} ticks={ticks} />
      {shown.map((streamer) => {
        // An unticked streamer remains in ticks.own, so the line stays and can be ticked again.
        const isOn = ticks.isTicked(streamer);
        return (
          <StreamerTick
            key={streamer.id}
            streamer={streamer}
            checked={isOn}
            onChange={() => (isOn ? ticks.untick([streamer]) : ticks.tick([streamer]))}
          />
        );
      })}
      {end}
      <FoundChannels channels={found} ticks={ticks} />
      {!leads && offer}
      {!answer && (
        <p className="sv-note">
          <span className="sv-spinner" /> {t(streamMessages.searchingSites)}
        </p>
      )}
      {named && !named.ok && answer && !listed.length && !found.length && <p className="sv-note">{t(named.problem)}</p>}
    </div>
  );
}
