import './tile.css';
import { type CSSProperties, useRef, useState } from 'react';
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { clipReceiptDismissAfterMs } from '../../../stores/settings-readings.ts';
import { useSettings } from '../../../stores/settings-store.ts';
import { useStore } from '../../../stores/store.ts';
import { type DropTarget, useDropTarget } from '../../../widgets/drag.ts';
import { useT } from '../../../words/use-t.ts';
import { ClipReceipt } from '../../clipping/clip-receipt.tsx';
import { ClipButton } from '../clip/clip-button.tsx';
import { useClipping } from '../clip/clipping.tsx';
import { liveMessages } from '../live-messages.ts';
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
  const { onWheel, showing } = useSoundWheel(stream);
  const isTarget = useTileDrop(tile, streamerId);
  const style = Object.fromEntries(
    (['left', 'top', 'width', 'height'] as const).map((side) => [side, `${Math.round(place[side])}px`]),
  ) as CSSProperties;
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
      <TileNote stream={stream} />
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

/** The receipt of the last clip, or why there can be none. */
function TileNote({ stream }: { stream: LiveStream }) {
  const t = useT();
  const [settings] = useSettings();
  const { receipt, closeReceipt, statusOf } = useClipping();
  if (receipt?.over === stream.streamerId && settings) {
    const { info } = receipt;
    return (
      <div className="sv-tile-note">
        <ClipReceipt
          key={info.key}
          receipt={info}
          look={settings.clipReceiptLook}
          stays={info.action ? clipReceiptDismissAfterMs(settings.clipReceiptSeconds) : WITHOUT_ACTION_MS}
          onDone={closeReceipt}
        />
      </div>
    );
  }
  if (!statusOf(stream)?.struggling) return null;
  return (
    <div className="sv-tile-note">
      <p role="status" className="sv-too-slow">
        <b>{t(liveMessages.tooSlowToRecord)}</b>
        <span>{t(tileMessages.clipComesBack)}</span>
      </p>
    </div>
  );
}

const WITHOUT_ACTION_MS = 4000;

/** Takes another tile that is dropped on this one, and says when one hovers over it. */
function useTileDrop(tile: React.RefObject<HTMLElement | null>, streamerId: string): boolean {
  const [isTarget, setIsTarget] = useState(false);
  const target: DropTarget = {
    over: ({ kind, id }) => {
      const takes = kind === 'stream' && id !== streamerId;
      setIsTarget(takes);
      return takes;
    },
    leave: () => setIsTarget(false),
    drop: ({ id }) => swapTiles(id, streamerId),
  };
  useDropTarget(tile, target);
  return isTarget;
}
