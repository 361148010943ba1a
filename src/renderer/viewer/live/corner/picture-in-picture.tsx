import './corner.css';
import { useEffect, useLayoutEffect, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { goTo } from '../../../frame/routes/routes.ts';
import { useHash } from '../../../frame/routes/shown-hash.ts';
import { useAccounts } from '../../../stores/accounts-mirror.ts';
import { useStore } from '../../../stores/store.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { setLevel, stepLevel, useLevel } from '../../../widgets/volume-level.ts';
import { isVolumeWheel, useWheelVolume } from '../../../widgets/wheel-volume.ts';
import { useT } from '../../../words/use-t.ts';
import { viewerMessages } from '../../../words/viewer-messages.ts';
import { pipPlace } from '../../pip-place.ts';
import { VolumeControl } from '../../player/volume-control.tsx';
import { PictureSlot } from '../stage/picture-slot.tsx';
import { StreamState } from '../stage/stream-state.tsx';
import type { LiveStream } from '../streams/live-stream.ts';
import { heard, letGo, openStreams, switchSound } from '../streams/open-streams.ts';
import { inOwnWindow, popOut } from './own-window.ts';

/** Keeps the stream that was left in a corner of the other screens, for as long as that is wanted. */
export function PictureInPicture({ cornerOn }: { cornerOn: boolean }) {
  const place = pipPlace(useHash());
  const sounds = useStore(heard);
  const outside = useStore(inOwnWindow);
  const inside = useStore(openStreams).filter((stream) => stream !== outside);
  const isWanted = place === 'viewer' || (place === 'corner' && cornerOn);
  // Whatever else plays, nobody sees: there is one corner.
  const stays = isWanted ? (inside.find(({ streamerId }) => sounds.includes(streamerId)) ?? inside.at(-1)) : undefined;
  const useless = place === 'viewer' ? [] : inside.filter((stream) => stream !== stays);
  useLayoutEffect(() => {
    for (const stream of useless) letGo(stream);
  });
  useEffect(
    () => () => {
      for (const stream of openStreams.current()) letGo(stream);
    },
    [],
  );
  return place === 'corner' && stays ? <Corner key={stays.streamerId} stream={stays} /> : null;
}

const WIDTHS = [220, 640] as const;
/** For as long as the page lives. */
let lastWidth = 320;

function Corner({ stream }: { stream: LiveStream }) {
  const t = useT();
  const [width, setWidth] = useState(lastWidth);
  const [isHidden, setIsHidden] = useState(false);
  const [isPaused, setIsPaused] = useState(stream.picture.isPaused);
  const [corner, setCorner] = useState<HTMLElement | null>(null);
  const streamer = useAccounts()?.streamers.find(({ id }) => id === stream.streamerId);
  const isHeard = useStore(heard).includes(stream.streamerId);
  const level = useLevel();
  const { onWheel, showing } = useWheelVolume((step) => isHeard && stepLevel(step));
  useStillWheel(corner);
  if (!streamer) return null;
  const { name } = streamer;

  const playOrPause = () => {
    stream.picture.setPaused(!isPaused);
    setIsPaused(!isPaused);
  };
  if (isHidden) {
    return (
      <>
        <div hidden>
          <PictureSlot stream={stream} fill={false} />
        </div>
        <button
          type="button"
          className="sv-pip-lip"
          title={t(viewerMessages.showPip)}
          aria-label={t(viewerMessages.showPip)}
          onClick={() => setIsHidden(false)}
        >
          <Icon name="i-chev-l" />
        </button>
      </>
    );
  }
  return (
    <section
      ref={setCorner}
      className="sv-pip"
      aria-label={t(viewerMessages.pipPlayer, { name })}
      data-showing={showing ? '' : undefined}
      style={{ width }}
      onWheel={(event) => onWheel(event.nativeEvent)}
    >
      <PictureSlot stream={stream} fill={false} />
      <StreamState stream={stream} site={streamer.platform} />
      <header>
        <CornerButton icon="i-chev-r" label={t(viewerMessages.hidePip)} onPress={() => setIsHidden(true)} />
        <CornerButton icon="ph-picture-in-picture" label={t(viewerMessages.popOut)} onPress={() => popOut(stream)} />
        <CornerButton icon="i-expand" label={t(viewerMessages.backToViewer)} onPress={() => goTo('viewer')} />
        <CornerButton icon="i-close" label={t(viewerMessages.closePip)} onPress={() => letGo(stream)} />
      </header>
      <footer>
        <CornerButton
          icon={isPaused ? 'i-play' : 'i-pause'}
          label={t(isPaused ? viewerMessages.play : viewerMessages.pause)}
          onPress={playOrPause}
        />
        <VolumeControl
          name={name}
          on={isHeard}
          level={level}
          showing={showing && isHeard}
          onMute={() => switchSound(stream.streamerId)}
          onLevel={setLevel}
        />
      </footer>
      <span
        className="sv-pip-grip"
        title={t(viewerMessages.resizePip)}
        onPointerDown={({ button, currentTarget, pointerId }) => {
          if (button === 0) currentTarget.setPointerCapture(pointerId);
        }}
        onPointerMove={({ currentTarget, pointerId, clientX }) => {
          if (!currentTarget.hasPointerCapture(pointerId)) return;
          lastWidth = clamp((corner?.getBoundingClientRect().right ?? 0) - clientX, ...WIDTHS);
          setWidth(lastWidth);
        }}
      />
    </section>
  );
}

interface CornerButtonProps {
  icon: string;
  label: string;
  onPress: () => void;
}

const CornerButton = ({ icon, label, onPress }: CornerButtonProps) => (
  <button type="button" className="btn sv-glass sv-icon sv-small" title={label} aria-label={label} onClick={onPress}>
    <Icon name={icon} />
  </button>
);

/** The wheel that changes the volume doesn't move the screen below. */
function useStillWheel(corner: HTMLElement | null) {
  useEffect(() => {
    if (!corner) return;
    const hold = (event: WheelEvent) => {
      if (isVolumeWheel(event)) event.preventDefault();
    };
    corner.addEventListener('wheel', hold, { passive: false });
    return () => corner.removeEventListener('wheel', hold);
  }, [corner]);
}
