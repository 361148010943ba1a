import { useSyncExternalStore } from 'react';
import { flushSync } from 'react-dom';
import { signal } from '../../stores/store.ts';
import { changeScreen, watchGestures } from './cross-fade.ts';
import { screenKey } from './routes.ts';

/** The address whose screen is drawn: it follows the page's own address as soon as a cross-fade lets it. */
let shown: string | undefined;
/** The last address asked for, drawn or not. */
let requested: string | undefined;
let followed = 0;
let onScreen = 0;
let screensOpened = 0;
let following = false;
const drawn = signal();

function shownHash(): string {
  shown ??= location.hash;
  return shown;
}

function show(hash: string, change: number) {
  if (change < onScreen) return;
  shown = hash;
  onScreen = change;
  drawn.tell();
}

function followAddress() {
  const next = location.hash;
  const before = requested ?? shownHash();
  if (next === before) return;
  requested = next;
  followed += 1;
  const change = followed;
  if (screenKey(next) === screenKey(before)) {
    show(next, change);
    return;
  }
  screensOpened += 1;
  changeScreen(() => flushSync(() => show(next, change)));
}

function subscribe(listener: () => void) {
  if (!following) {
    addEventListener('hashchange', followAddress);
    // It may have changed between the first drawing and now, when nobody heard of it.
    shown = location.hash;
    watchGestures();
  }
  following = true;
  return drawn.subscribe(listener);
}

export const useHash = () => useSyncExternalStore(subscribe, shownHash);

/**
 * Made before slow work starts: `const open = goWhenReady(); ...; open(screenHref('editor', { clip }))`. It goes there
 * only if the user has opened no other screen meanwhile.
 */
export function goWhenReady() {
  const from = screenKey(location.hash);
  const opened = screensOpened;
  return (hash: string) => {
    if (opened === screensOpened && screenKey(location.hash) === from) location.hash = hash;
  };
}
