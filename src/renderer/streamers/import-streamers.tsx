import './import-streamers.css';
import { useState } from 'react';
import { accountMessages } from '../../shared/accounts/account-messages.ts';
import type { AccountsDocument, Streamer } from '../../shared/accounts/accounts-document.ts';
import {
  addStreamer,
  bringBackStreamer,
  findStreamer,
  removeStreamer,
  typedChannel,
} from '../../shared/accounts/streamers.ts';

import { newId } from '../frame/new-id.ts';
import { editAccounts, useAccounts } from '../stores/accounts-mirror.ts';
import { useSignInStatus } from '../stores/status-mirrors.ts';
import { Icon } from '../widgets/icon.tsx';
import { SearchField } from '../widgets/search-field.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { ownChannel } from './own-channel.ts';
import { type Channel, StreamerLine, StreamerTick } from './streamer-line.tsx';
import { streamerMessages } from './streamer-messages.ts';

/** The user's streamers, each with a tick, under a field that finds them and offers the channel that it names. */
export function ImportStreamers() {
  const t = useT();
  const accounts = useAccounts();
  const own = ownChannel(useSignInStatus());
  const [typed, setTyped] = useState('');
  /** They stay in sight, each with the document that still had it. */
  const [unticked, setUnticked] = useState<{ streamer: Streamer; before: AccountsDocument }[]>([]);
  if (!accounts) return null;

  const all = [...accounts.streamers, ...unticked.map(({ streamer }) => streamer)];
  const named = typed.trim() ? typedChannel(typed) : null;
  const wanted = (named?.ok ? named.channel : typed.trim()).toLowerCase();
  const listed = all
    .filter(({ name, channel }) => `${name} ${channel}`.toLowerCase().includes(wanted))
    .sort((one, other) => one.name.localeCompare(other.name, t.language, { numeric: true }));
  const candidate = named?.ok ? named : typed ? null : own;
  const offered = candidate && !findStreamer({ ...accounts, streamers: all }, candidate) ? candidate : null;

  const add = ({ platform, channel, name }: Channel) => {
    editAccounts((newest) => {
      const outcome = addStreamer(newest, { id: newId(), platform, channel, name });
      return outcome.ok ? outcome.accounts : newest;
    });
    setTyped('');
  };
  const tick = (streamer: Streamer) => {
    const gone = unticked.find((other) => other.streamer.id === streamer.id);
    if (gone) {
      setUnticked(unticked.filter((other) => other !== gone));
      editAccounts((newest) => bringBackStreamer(newest, gone.before, streamer.id));
    } else {
      setUnticked([...unticked, { streamer, before: accounts }]);
      editAccounts((newest) => removeStreamer(newest, streamer.id));
    }
  };

  return (
    <div className="sv-import">
      <SearchField
        label={t(accountMessages.typeChannel)}
        data-autofocus
        value={typed}
        onChange={setTyped}
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || !typed) return;
          event.preventDefault();
          if (offered) add(offered);
        }}
      />
      {offered && (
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
      )}
      {listed.map((streamer) => (
        <StreamerTick
          key={streamer.id}
          streamer={streamer}
          checked={!unticked.some((gone) => gone.streamer === streamer)}
          onChange={() => tick(streamer)}
        />
      ))}
      {named && !named.ok && !listed.length && <p className="sv-note">{t(named.problem)}</p>}
    </div>
  );
}
