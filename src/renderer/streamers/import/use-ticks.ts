import { useState } from 'react';
import type { AccountsDocument, Streamer } from '../../../shared/accounts/accounts-document.ts';
import { addStreamers, bringBackStreamer, removeStreamer, streamerKey } from '../../../shared/accounts/streamers.ts';
import { newId } from '../../frame/new-id.ts';
import { editAccounts } from '../../stores/accounts-mirror.ts';
import type { Channel } from '../streamer-line.tsx';

interface Unticked {
  streamer: Streamer;
  /** The document that still had them, with their groups. */
  before: AccountsDocument;
}

/** Who is in the user's list. Each tick is stored at once, and any number of them in one go. */
export function useTicks(accounts: AccountsDocument) {
  const [unticked, setUnticked] = useState<readonly Unticked[]>([]);
  /** Ticked in a list of others: there they stay until the lists are made anew. */
  const [fresh, setFresh] = useState<ReadonlySet<string>>(new Set());
  const here = new Map(accounts.streamers.map((streamer) => [streamerKey(streamer), streamer]));
  const own = [...accounts.streamers, ...unticked.map(({ streamer }) => streamer)].filter(
    (streamer) => !fresh.has(streamerKey(streamer)),
  );
  const ownKeys = new Set(own.map(streamerKey));

  function tick(channels: readonly Channel[]) {
    const keys = new Set(channels.map(streamerKey));
    const back = unticked.filter(({ streamer }) => keys.has(streamerKey(streamer)));
    setUnticked(unticked.filter((gone) => !back.includes(gone)));
    editAccounts((newest) => {
      let next = newest;
      for (const before of new Set(back.map((gone) => gone.before))) {
        const ids = back.filter((gone) => gone.before === before).map(({ streamer }) => streamer.id);
        next = bringBackStreamer(next, before, ...ids);
      }
      return addStreamers(
        next,
        channels.map(({ platform, channel, name }) => ({ id: newId(), platform, channel, name })),
      );
    });
  }
  function untick(channels: readonly Channel[]) {
    const leaving = channels.flatMap((channel) => here.get(streamerKey(channel)) ?? []);
    const known = leaving.filter((streamer) => !fresh.has(streamerKey(streamer)));
    setUnticked([...unticked, ...known.map((streamer) => ({ streamer, before: accounts }))]);
    editAccounts((newest) => removeStreamer(newest, ...leaving.map(({ id }) => id)));
  }
  return {
    /** The list as it was, with those who have been unticked since. */
    own,
    isOwn: (channel: Channel) => ownKeys.has(streamerKey(channel)),
    isTicked: (channel: Channel) => here.has(streamerKey(channel)),
    tick,
    untick,
    /** Ticks some of a list of others, who keep their place in it. */
    tickFresh: (channels: readonly Channel[]) => {
      setFresh(new Set([...fresh, ...channels.map(streamerKey)]));
      tick(channels);
    },
    /** The lists are made anew: whoever is ticked is one of the user's own. */
    settle: () => setFresh(new Set()),
  };
}
export type Ticks = ReturnType<typeof useTicks>;
