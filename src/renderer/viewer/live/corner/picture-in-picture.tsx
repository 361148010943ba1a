/*
 * Decides at each render which open stream may go on outside the Viewer, lets go of the rest and
 * draws the one that stays as a small player. The place comes from the page's hash: in the Viewer
 * nothing is let go or drawn here, in the corner one stream stays if the user wants that, and
 * elsewhere none does. A stream in its own window is left alone until this component unmounts. The
 * player can be hidden, resized and paused, and tells the page its height through a CSS property.
 */
import './corner.css';
import { useEffect, useLayoutEffect, useState } from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { goTo } from '../../../frame/routes/routes.ts';
import { useHash } from '../../../frame/routes/shown-hash.ts';
import { useAccounts } from '../../../stores/accounts-mirror.ts';
import { useStore } from '../../../stores/store.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { isVolumeWheel } from '../../../widgets/wheel-volume.ts';
import { useT } from '../../../words/use-t.ts';
import { pipPlace } from '../../pip-place.ts';
import { viewerMessages } from '../../viewer-messages.ts';
import { liveMessages } from '../live-messages.ts';
import type { LiveStream } from '../stream/live-stream.ts';
import { closeStream, foremost, heard, letGo, openStreams } from '../streams/open-streams.ts';
import { inOwnWindow, popOut } from '../streams/own-window.ts';
import { GlassButton } from '../tile/glass-button.tsx';
import { PictureSlot } from '../tile/picture-slot.tsx';
import { StreamSound, useSoundWheel } from '../tile/stream-sound.tsx';
import { StreamState } from '../tile/stream-state.tsx';
import { cornerMessages } from './corner-messages.ts';

/** Keeps the stream that was left in a corner of the other screens, for as long as that is wanted. */
export function PictureInPicture({ cornerOn }: { cornerOn: boolean }) {
  const place = pipPlace(useHash());
  // The value isn't used; the subscription renders this again when it changes, so that foremost is
  // asked anew.
  useStore(heard);
  const outside = useStore(inOwnWindow);
  const inside = useStore(openStreams).filter((stream) => stream !== outside);
  const isWanted = place === 'viewer' || (place === 'corner' && cornerOn);
  // Whatever else plays, nobody sees: there is one corner.
  const stays = isWanted ? foremost(inside) : undefined;
  // Streams in their own window were filtered out before, so they never land in this list.
  const useless = place === 'viewer' ? [] : inside.filter((stream) => stream !== stays);
  // Has no dependencies on purpose: it runs after every render with that render's list, and before
  // the browser paints. Letting go is a side effect and can't happen while rendering.
  useLayoutEffect(() => {
    for (const stream of useless) letGo(stream);
  });
  useEffect(
    () => () => {
      // On unmount, the store is read at that moment, so streams opened since the first render are
      // let go too, including one in its own window.
      for (const stream of openStreams.current()) letGo(stream);
    },
    [],
  );
  useClosingOfRemoved();
  // The key gives another streamer a new Corner, so being hidden or paused isn't carried over; the
  // width is, through lastWidth.
  return place === 'corner' && stays ? <Corner key={stays.streamerId} stream={stays} /> : null;
}

/** Who is no longer in the list can't be opened again either, and would be heard without a picture. */
function useClosingOfRemoved() {
  const streamers = useAccounts()?.streamers;
  useEffect(() => {
    for (const { streamerId } of openStreams.current()) {
      // While the accounts haven't arrived there is no list to compare with, and nothing is
      // closed.
      if (streamers && !streamers.some(({ id }) => id === streamerId)) closeStream(streamerId);
    }
  }, [streamers]);
}

/**
 * Least and greatest width of the player in CSS pixels.
 */
const WIDTHS = [220, 640] as const;
/** For as long as the page lives. */
let lastWidth = 320;

function Corner({ stream }: { stream: LiveStream }) {
  const t = useT();
  const [width, setWidth] = useState(lastWidth);
  const [isHidden, setIsHidden] = useState(false);
  // Passed as a function, which React calls once for the first value: a stream that was paused
  // before starts with the play button.
  const [isPaused, setIsPaused] = useState(stream.picture.isPaused);
  // State instead of a ref, so that the wheel effect runs again when the section appears or goes,
  // as it does on hiding.
  const [corner, setCorner] = useState<HTMLElement | null>(null);
  const streamer = useAccounts()?.streamers.find(({ id }) => id === stream.streamerId);
  const { onWheel, showing } = useSoundWheel(stream);
  useStillWheel(corner);
  // The picture is taken as 16:9: a width of 320 reserves 180 pixels. Hidden, it reserves nothing.
  useRoomBelow(isHidden ? 0 : (width * 9) / 16);
  if (!streamer) return null;
  const { name } = streamer;

  const playOrPause = () => {
    stream.picture.setPaused(!isPaused);
    setIsPaused(!isPaused);
  };
  // The slot stays mounted in a hidden element, so the stream keeps a place for its picture while
  // only the button shows.
  if (isHidden) {
    return (
      <>
        <div hidden>
          <PictureSlot stream={stream} fill={false} />
        </div>
        <button
          type="button"
          className="sv-pip-lip"
          title={t(cornerMessages.showPip)}
          aria-label={t(cornerMessages.showPip)}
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
      aria-label={t(cornerMessages.pipPlayer, { name })}
      data-showing={showing ? '' : undefined}
      style={{ width }}
      onWheel={(event) => onWheel(event.nativeEvent)}
    >
      <PictureSlot stream={stream} fill={false} />
      <StreamState stream={stream} streamer={streamer} />
      <header>
        <GlassButton icon="i-chev-r" hint={t(cornerMessages.hidePip)} onPress={() => setIsHidden(true)} />
        <GlassButton icon="ph-picture-in-picture" hint={t(liveMessages.popOut)} onPress={() => popOut(stream)} />
        <GlassButton icon="i-expand" hint={t(cornerMessages.backToViewer)} onPress={() => goTo('viewer')} />
        <GlassButton icon="i-close" hint={t(cornerMessages.closePip)} onPress={() => letGo(stream)} />
      </header>
      <footer>
        <GlassButton
          icon={isPaused ? 'i-play' : 'i-pause'}
          hint={t(isPaused ? viewerMessages.play : viewerMessages.pause)}
          onPress={playOrPause}
        />
        <StreamSound stream={stream} name={name} showing={showing} />
      </footer>
      <span
        className="sv-pip-grip"
        title={t(cornerMessages.resizePip)}
        onPointerDown={({ button, currentTarget, pointerId }) => {
          // Capturing the pointer keeps the moves coming to the grip when the pointer runs ahead
          // of it; other mouse buttons start no drag.
          if (button === 0) currentTarget.setPointerCapture(pointerId);
        }}
        onPointerMove={({ currentTarget, pointerId, clientX }) => {
          // Without the capture this is mere hovering.
          if (!currentTarget.hasPointerCapture(pointerId)) return;
          // The width is the distance from the pointer to the player's right edge: with the edge
          // at 1900, a pointer at 1500 gives 400, and one at 1100 gives 800, cut to 640. Storing
          // it outside the component lets the next player open at this size.
          lastWidth = clamp((corner?.getBoundingClientRect().right ?? 0) - clientX, ...WIDTHS);
          setWidth(lastWidth);
        }}
      />
    </section>
  );
}

/** Lets the screen below be scrolled until its last rows stand above the player. */
function useRoomBelow(height: number) {
  useEffect(() => {
    const { style } = document.documentElement;
    // Set on the root element, where styles of the whole page can read it; the cleanup removes it,
    // so no room stays reserved once the player is gone.
    style.setProperty('--corner-height', `${height}px`);
    return () => void style.removeProperty('--corner-height');
  }, [height]);
}

/** The wheel that changes the volume doesn't move the screen below. */
function useStillWheel(corner: HTMLElement | null) {
  useEffect(() => {
    if (!corner) return;
    const hold = (event: WheelEvent) => {
      if (isVolumeWheel(event)) event.preventDefault();
    };
    // React registers its own wheel listeners as passive, where preventDefault has no effect,
    // hence a native listener. Wheel events that don't change the volume scroll as usual.
    corner.addEventListener('wheel', hold, { passive: false });
    return () => corner.removeEventListener('wheel', hold);
  }, [corner]);
}
