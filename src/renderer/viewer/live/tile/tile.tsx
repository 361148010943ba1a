/*
 * Puts one stream on the stage at a given place: its picture, what stands over it, a header, a
 * note on clips and a footer. The parts get the same stream and read its stores themselves; Tile
 * follows just the phase and the separate window, to decide which parts are drawn. It is also a
 * drop target, and a tile dropped on it changes places with it through the session.
 */
import './tile.css';
import { type CSSProperties, useRef, useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { useStore } from '../../../stores/store.ts';
import { type DropTarget, useDropTarget } from '../../../widgets/drag.ts';
import { useT } from '../../../words/use-t.ts';
import { ClipButton } from '../clip/clip-button.tsx';
import type { LiveStream } from '../stream/live-stream.ts';
import { bringBack, inOwnWindow } from '../streams/own-window.ts';
import { BehindLive } from './behind-live.tsx';
import { swapTiles } from './move-tile.ts';
import { PictureSlot } from './picture-slot.tsx';
import type { Place } from './place.ts';
import { QualityMenu } from './quality-menu.tsx';
import { StreamSound, useSoundWheel } from './stream-sound.tsx';
import { StreamState } from './stream-state.tsx';
import { tileMessages } from './tile-messages.ts';
import { TileNote } from './tile-note.tsx';
import { TileTitle } from './tile-title.tsx';
import { TileTools } from './tile-tools.tsx';

interface TileProps {
  stream: LiveStream;
  streamer: Streamer;
  place: Place;
  fill: boolean;
  canBeMain: boolean;
  canMove: boolean;
}

/** One open stream, with all that can be done with it. */
export function Tile({ stream, streamer, place, fill, canBeMain, canMove }: TileProps) {
  const { streamerId } = stream;
  const { name } = streamer;
  const tile = useRef<HTMLElement>(null);
  const { phase } = useStore(stream.state);
  const isOut = useStore(inOwnWindow) === stream;
  // Asked for here and not in StreamSound, because the wheel works over the whole tile. The
  // showing flag is then passed down to the volume control.
  const { onWheel, showing } = useSoundWheel(stream);
  const isTarget = useTileDrop(tile, streamerId);
  // Turns the four numbers into CSS lengths, each rounded by itself to whole pixels: a left of
  // 100.4 and a width of 300.6 become 100px and 301px.
  const style = Object.fromEntries(
    (['left', 'top', 'width', 'height'] as const).map((side) => [side, `${Math.round(place[side])}px`]),
  ) as CSSProperties;
  // While the stream is out, the slot isn't drawn, so this tile doesn't claim the video element.
  // The words about the separate window show only during play; in other phases the tile tells the
  // state even then. The quality menu and the latency exist only during play too, which ends their
  // timers with it.
  return (
    <article
      ref={tile}
      className="sv-live-tile"
      aria-label={name}
      data-phase={phase}
      data-target={isTarget ? '' : undefined}
      style={style}
      onWheel={(event) => onWheel(event.nativeEvent)}
    >
      {!isOut && <PictureSlot stream={stream} fill={fill} />}
      {isOut && phase === 'playing' ? <InOwnWindow /> : <StreamState stream={stream} streamer={streamer} />}
      <header>
        <TileTitle streamer={streamer} />
        <TileTools stream={stream} name={name} canBeMain={canBeMain} canMove={canMove} />
      </header>
      <div className="sv-tile-note">
        <TileNote stream={stream} />
      </div>
      <footer>
        {phase === 'playing' && (
          <span className="sv-tile-playing">
            <QualityMenu stream={stream} name={name} />
            <BehindLive stream={stream} />
          </span>
        )}
        <StreamSound stream={stream} name={name} showing={showing} />
        <ClipButton stream={stream} name={name} />
      </footer>
    </article>
  );
}

/**
 * Stands where the picture would be, with the same way back as the button in the tile's tools.
 */
function InOwnWindow() {
  const t = useT();
  return (
    <div className="sv-stream-state">
      <b>{t(tileMessages.inOwnWindow)}</b>
      <button type="button" className="btn sv-small" onClick={bringBack}>
        {t(tileMessages.bringBack)}
      </button>
    </div>
  );
}

/** Takes another tile that is dropped on this one, and says when one hovers over it. */
function useTileDrop(tile: React.RefObject<HTMLElement | null>, streamerId: string): boolean {
  const [isTarget, setIsTarget] = useState(false);
  const target: DropTarget = {
    over: ({ kind, id }) => {
      // A tile doesn't take itself or anything that isn't a stream.
      const takes = kind === 'stream' && id !== streamerId;
      // Set on a refusal as well, so that the mark goes when what hovers can't be taken.
      setIsTarget(takes);
      return takes;
    },
    leave: () => setIsTarget(false),
    // With the order [a, b, c], dropping c on a gives [c, b, a]; the tiles between stay where they
    // are.
    drop: ({ id }) => swapTiles(id, streamerId),
  };
  useDropTarget(tile, target);
  return isTarget;
}
