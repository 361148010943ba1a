import { SITE_NAMES } from '../../../shared/links/site-hosts.ts';
import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';
import { formatViewerCount } from '../../frame/display-formats.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { StreamerTick } from '../streamer-line.tsx';
import { importMessages } from './import-messages.ts';
import type { Ticks } from './use-ticks.ts';

/** Who on the sites answers to the typed name. */
export function FoundChannels({ channels, ticks }: { channels: readonly StreamerSearchResult[]; ticks: Ticks }) {
  const t = useT();
  return channels.map((channel) => {
    const { platform, avatarUrl, followers, live } = channel;
    const isOn = ticks.isTicked(channel);
    const shown = formatViewerCount(followers, t.language);
    return (
      <StreamerTick
        key={`${platform}:${channel.channel}`}
        streamer={channel}
        photo={avatarUrl}
        detail={
          <>
            {live && <span className="sv-is-live">{t(commonMessages.live)}</span>}
            {SITE_NAMES[platform]}
            {followers > 0 && ` · ${t(importMessages.followers, { count: followers, shown })}`}
          </>
        }
        checked={isOn}
        onChange={() => (isOn ? ticks.untick([channel]) : ticks.tickFresh([channel]))}
      />
    );
  });
}
