/*
 * Turns one streamer's account entry and live status into a row for the home screen. The press on
 * the row and the first menu entry share one function, so both go to the same address. Changing
 * the favourite is handed to setFavourite from here, while removal goes up to the parent, which
 * owns the list's undo.
 */
import type { MouseEvent } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import type { LiveStatus } from '../../shared/live/live-status.ts';
import { formatUptime } from '../frame/display-formats.ts';
import { screenHref } from '../frame/routes/routes.ts';
import { FavouriteButton } from '../streamers/favourite-button.tsx';
import { aboutStreamer } from '../streamers/last-live.ts';
import { setFavourite } from '../streamers/set-favourite.ts';
import { StreamerRow } from '../streamers/streamer-row.tsx';
import { openContextMenu } from '../widgets/context-menu.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { streamMessages } from '../words/stream-messages.ts';
import { useT } from '../words/use-t.ts';

interface HomeStreamerProps {
  streamer: Streamer;
  status: LiveStatus | undefined;
  /** Milliseconds since 1970. */
  now: number;
  onRemove: (streamer: Streamer) => void;
}

/** A press leads to the Viewer, where nothing but this stream opens. */
export function HomeStreamer({ streamer, status, now, onRemove }: HomeStreamerProps) {
  const t = useT();
  const { id, name, favourite } = streamer;
  const hint = t(streamMessages.watch, { name });
  // Only the hash changes here; the id travels in it, so the next screen needs nothing from this
  // component.
  const watch = () => {
    location.hash = screenHref('viewer', { watch: id });
  };
  const openMenu = (event: MouseEvent) => {
    // Without this the browser's own context menu would come up as well.
    event.preventDefault();
    openContextMenu({
      at: { x: event.clientX, y: event.clientY },
      items: [
        { id: 'watch', label: hint, enabled: true, run: watch },
        {
          id: 'favourite',
          label: t(favourite ? streamMessages.removeFavourite : streamMessages.addFavourite),
          enabled: true,
          // Label and action read the same favourite from one render, so the menu does what it
          // says.
          run: () => setFavourite(id, !favourite),
        },
        {
          id: 'remove',
          label: t(commonMessages.remove),
          enabled: true,
          danger: true,
          groupStart: true,
          // The whole streamer goes up, because the parent needs the name for its message as well
          // as the id.
          run: () => onRemove(streamer),
        },
      ],
    });
  };
  // Uptime is null unless the streamer is live with a known start. A start 90 minutes before now
  // hands 5,400,000 ms to formatUptime.
  return (
    <StreamerRow
      streamer={streamer}
      status={status}
      detail={aboutStreamer(streamer, status, now, t)}
      uptime={status?.live && status.startedAt ? formatUptime(now - status.startedAt, t) : null}
      hint={hint}
      onPress={watch}
      onContextMenu={openMenu}
    >
      <FavouriteButton streamer={streamer} />
    </StreamerRow>
  );
}
