import './follows.css';
import { useState } from 'react';
import type { FollowedChannel, FollowsFailure } from '../../../shared/live/followed-channels.ts';
import { formatViewerCount } from '../../frame/display-formats.ts';
import { useSignInStatus, useTwitchStatus } from '../../stores/status-mirrors.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useInSteps } from '../../widgets/in-steps.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { holds } from '../../words/fold.ts';
import { useT } from '../../words/use-t.ts';
import { StreamerTick } from '../streamer-line.tsx';
import { ImportFromTwitch } from './import-from-twitch.tsx';
import { importMessages } from './import-messages.ts';
import { useFollows } from './use-follows.ts';
import type { Ticks } from './use-ticks.ts';

interface FollowsProps {
  typed: string;
  ticks: Ticks;
}

/** Whom the user follows on Twitch and doesn't have in the list yet; without Twitch, the way to link it. */
export function Follows({ typed, ticks }: FollowsProps) {
  const t = useT();
  const twitch = useTwitchStatus();
  const signIn = useSignInStatus();
  const isConnected = twitch?.state === 'signed-in' || twitch?.state === 'import-only';
  const [isOpen, setIsOpen] = useState(ticks.own.length === 0);
  const { follows, askAgain } = useFollows(isConnected && isOpen);
  // The account service may have no Twitch to lend, and linking it once more would bring none.
  const isLinked = signIn?.state === 'signed-in' && signIn.logins?.includes('twitch');
  if (!twitch || (!isConnected && isLinked)) return null;

  const others = follows?.ok ? follows.channels.filter((followed) => !ticks.isOwn(channelOf(followed))) : [];
  const found = others
    .filter(({ name, channel }) => holds(`${name} ${channel}`, typed))
    .sort((one, other) => (other.followers ?? -1) - (one.followers ?? -1));
  if (typed && !(isOpen && found.length)) return null;

  const title = (
    <>
      <Icon name="brand-twitch" />
      <b>{t(importMessages.importTitle)}</b>
    </>
  );
  if (!isConnected) {
    return (
      <div className="sv-follows">
        <div className="sv-row">{title}</div>
        <ImportFromTwitch small />
      </div>
    );
  }
  return (
    <section className="sv-follows" aria-label={t(importMessages.importTitle)}>
      <button type="button" className="sv-row" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        {title}
        <Icon name="i-chevron" />
      </button>
      {isOpen && !follows && <span className="sv-spinner" />}
      {isOpen && follows?.ok && !others.length && <p className="sv-note">{t(importMessages.allAdded)}</p>}
      {isOpen && found.length > 0 && <FollowedList channels={found} ticks={ticks} />}
      {isOpen && follows?.ok === false && <Problem reason={follows.reason} onTryAgain={askAgain} />}
    </section>
  );
}

function Problem({ reason, onTryAgain }: { reason: FollowsFailure; onTryAgain: () => void }) {
  const t = useT();
  if (reason === 'failed') {
    return (
      <div className="sv-follows-problem">
        <p className="sv-problem">{t(importMessages.followsFailed)}</p>
        <button type="button" className="btn sv-small" onClick={onTryAgain}>
          {t(commonMessages.tryAgain)}
        </button>
      </div>
    );
  }
  return (
    <div className="sv-follows-problem">
      {reason === 'reconnect' && <p>{t(importMessages.reconnect)}</p>}
      <ImportFromTwitch small onLinked={onTryAgain} />
    </div>
  );
}

const channelOf = ({ channel, name }: FollowedChannel) => ({ platform: 'twitch' as const, channel, name });

function FollowedList({ channels, ticks }: { channels: readonly FollowedChannel[]; ticks: Ticks }) {
  const t = useT();
  const { shown, end } = useInSteps(channels, 60);
  const all = channels.map(channelOf);
  const areTicked = all.every(ticks.isTicked);
  const followers = (count: number) =>
    t(importMessages.followers, { count, shown: formatViewerCount(count, t.language) });
  return (
    <>
      <button
        type="button"
        className="btn sv-small"
        onClick={() => (areTicked ? ticks.untick(all) : ticks.tickFresh(all))}
      >
        {t(areTicked ? commonMessages.unselectAll : commonMessages.selectAll)}
        <span className="sv-tag">{all.length}</span>
      </button>
      {shown.map((followed) => {
        const channel = channelOf(followed);
        const isOn = ticks.isTicked(channel);
        return (
          <StreamerTick
            key={followed.channel}
            streamer={channel}
            photo={followed.avatarUrl}
            detail={followed.followers === null ? undefined : followers(followed.followers)}
            checked={isOn}
            onChange={() => (isOn ? ticks.untick([channel]) : ticks.tickFresh([channel]))}
          />
        );
      })}
      {end}
    </>
  );
}
