import { useEffect } from 'react';
import type { PresenceScene } from '../../shared/presence/presence-scene.ts';
import type { Screen } from './routes/routes.ts';

const MAX_PRESENCE_STREAMS = 6;

const now = { screen: '' as Screen | '', streams: 0, clipOpen: false };
let reported: string | undefined;

export function presenceScene(screen: Screen | '', streams: number, clipOpen: boolean): PresenceScene {
  if (screen === 'viewer' && streams > 0) {
    return { kind: 'watching', streams: Math.min(MAX_PRESENCE_STREAMS, Math.round(streams)) };
  }
  return { kind: screen === 'editor' && clipOpen ? 'editing' : 'creating' };
}

function report(change: Partial<typeof now>) {
  Object.assign(now, change);
  const scene = presenceScene(now.screen, now.streams, now.clipOpen);
  const text = JSON.stringify(scene);
  if (text === reported) return;
  reported = text;
  strovia.reportPresence(scene).catch(() => {});
}

/** For the gates alone: the screen that is shown. */
export function usePresenceScreen(screen: Screen) {
  useEffect(() => report({ screen }), [screen]);
}

/** For the screens that play streams or a VOD: how many. */
export function useWatching(streams: number) {
  useEffect(() => report({ streams }), [streams]);
  useEffect(() => () => report({ streams: 0 }), []);
}

/** For the Editor: whether a clip is open in it, rather than a template. */
export function useEditingClip(clipOpen: boolean) {
  useEffect(() => report({ clipOpen }), [clipOpen]);
  useEffect(() => () => report({ clipOpen: false }), []);
}
