/*
 * Draws the open streams at the places that `arrange` works out from the session, the number of
 * tiles and the measured size of the section. The session says which streams are shown and in what
 * order; the open streams and the streamers supply what a tile needs. A change of either store or
 * of the size renders the stage again, and so moves the tiles.
 */
import './stage.css';
import { useLayoutEffect, useRef, useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { useStore } from '../../../stores/store.ts';
import { ManageStreamersDialog } from '../../../streamers/manage-streamers-dialog.tsx';
import { NoStreamers } from '../../../streamers/no-streamers.tsx';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { MAX_TILES, session } from '../session/session.ts';
import { openStreams } from '../streams/open-streams.ts';
import { Tile } from '../tile/tile.tsx';
import { arrange, GAP, type Size } from './arrange.ts';
import { SideDivider } from './side-divider.tsx';
import { stageMessages } from './stage-messages.ts';

/** The open streams, each in its place. */
export function Stage({ streamers }: { streamers: readonly Streamer[] | undefined }) {
  const t = useT();
  const stage = useRef<HTMLElement>(null);
  const size = useSize(stage);
  const now = useStore(session);
  const streams = useStore(openStreams);
  const [isManaging, setIsManaging] = useState(false);
  // An id without an open stream or without a known streamer is left out and takes up no place.
  const tiles = now.streamerIds.flatMap((id) => {
    const stream = streams.find(({ streamerId }) => streamerId === id);
    const streamer = streamers?.find((each) => each.id === id);
    return stream && streamer ? [{ stream, streamer }] : [];
  });
  // `arrange` uses `pair` for one or two streams whatever the layout, so only from three on is
  // there a big one and a divider.
  const hasBigOne = now.layout === 'focus' && tiles.length > 2;
  // An index among the tiles, not among the session's ids, as some of those may be left out. When
  // the main one isn't found, -1 becomes 0 and the first tile is big.
  const main = Math.max(
    0,
    tiles.findIndex(({ streamer }) => streamer.id === now.main),
  );
  const places = size ? arrange(now, tiles.length, main, size) : [];
  return (
    <section ref={stage} className="sv-live-stage">
      {streamers?.length === 0 && <NoStreamers onManage={() => setIsManaging(true)} />}
      {isManaging && <ManageStreamersDialog onClose={() => setIsManaging(false)} />}
      {streamers && streamers.length > 0 && tiles.length === 0 && (
        <div className="sv-clear">
          <Icon name="ph-monitor-play" />
          <h2>{t(stageMessages.noStream)}</h2>
          <p className="sv-note">{t(stageMessages.pickStreamer, { count: MAX_TILES })}</p>
        </div>
      )}
      {tiles.map(({ stream, streamer }, index) => {
        // Undefined until the stage has been measured, so no tile is mounted without a size.
        const place = places[index];
        return (
          place && (
            <Tile
              key={streamer.id}
              stream={stream}
              streamer={streamer}
              place={place}
              fill={now.fill}
              canBeMain={hasBigOne && index !== main}
              canMove={tiles.length > 1}
            />
          )
        );
      })}
      {hasBigOne && size && <SideDivider side={now.side} left={size.width - (size.width - GAP) * now.side - GAP / 2} />}
    </section>
  );
}

function useSize(element: React.RefObject<HTMLElement | null>): Size | null {
  const [size, setSize] = useState<Size | null>(null);
  // A layout effect measures before the browser paints, so the first render without places isn't
  // seen. The observer follows later changes and is cut off on unmounting.
  useLayoutEffect(() => {
    const at = element.current;
    if (!at) return;
    const measure = () => setSize({ width: at.clientWidth, height: at.clientHeight });
    measure();
    const watching = new ResizeObserver(measure);
    watching.observe(at);
    return () => watching.disconnect();
  }, [element]);
  return size;
}
