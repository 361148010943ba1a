import './viewer.css';
import { useEffect, useLayoutEffect } from 'react';
import { useWatching } from '../../frame/presence-scene.ts';
import { hashFor, hashParam } from '../../frame/routes/routes.ts';
import { TopBar } from '../../frame/top-bar/top-bar.tsx';
import { forgetVod } from '../../frame/top-bar/vod-place.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { useStore } from '../../stores/store.ts';
import { loadHls } from '../player/player.ts';
import { dropKept } from '../vod/playback/kept-player.ts';
import { ClippingProvider } from './clip/clipping.tsx';
import { Rail } from './rail/rail.tsx';
import { Stage } from './stage/stage.tsx';
import { bringBack, heard, openStreams, showOnly, streamerOf } from './streams/open-streams.ts';
import { ViewerControls } from './viewer-controls.tsx';

/** Live streams side by side, all on the same moment, and one press to keep it. */
export function Viewer() {
  const streams = useStore(openStreams);
  const streamers = useAccounts()?.streamers;
  useWatching(streams.length);
  useEffect(() => {
    forgetVod();
    dropKept();
    // It is there before the first press.
    void loadHls();
  }, []);
  useOneSound();
  useEntrance(streamers !== undefined);
  return (
    <ClippingProvider>
      <TopBar screen="viewer">
        <ViewerControls />
      </TopBar>
      <main className="sv-viewer">
        <Rail streamers={streamers ?? []} />
        <Stage streamers={streamers} />
      </main>
    </ClippingProvider>
  );
}

/** Switched off in the settings, several sounds at once give way to one. */
function useOneSound() {
  const severalSounds = useSettings()[0]?.severalSounds;
  useEffect(() => {
    if (severalSounds === false) heard.emit(heard.current().slice(0, 1));
  }, [severalSounds]);
}

/** Opens whom the address names, once, and takes the name out of it. */
function openWatched(): boolean {
  // The page's own address: the one that is drawn doesn't hear of the change below.
  const watched = hashParam(location.hash, 'watch');
  if (!watched) return false;
  history.replaceState(null, '', hashFor('viewer'));
  if (!streamerOf(watched)) return false;
  showOnly([watched]);
  return true;
}

/** Before the first drawing, so that the screen never shows without its streams. */
function useEntrance(isReady: boolean) {
  useLayoutEffect(() => {
    if (!isReady) return;
    if (!openWatched()) bringBack();
    // Only the corner can go on again after a pause.
    for (const { picture } of openStreams.current()) if (picture.isPaused()) picture.setPaused(false);
    addEventListener('hashchange', openWatched);
    return () => removeEventListener('hashchange', openWatched);
  }, [isReady]);
}
