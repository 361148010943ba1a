import type { PresenceScene } from '../../shared/presence/presence-scene.ts';
import type { Translator } from '../../shared/words/translator.ts';
import { buildSettings } from '../build-settings.ts';
import type { Activity } from './discord-connection.ts';
import { presenceMessages } from './presence-messages.ts';

export const ACTIVITY_PLAYING = 0;
export const ACTIVITY_WATCHING = 3;

/** What the user's profile says: Discord shows the time since `start` beside it. */
export function presenceLine(scene: PresenceScene, say: Translator, start: number, clipsToday: number): Activity {
  const { homePage, logo } = buildSettings;
  return {
    ...activityIn(scene, say, clipsToday),
    timestamps: { start },
    ...(logo ? { assets: { large_image: logo } } : {}),
    ...(homePage ? { buttons: [{ label: say(presenceMessages.getStrovia), url: homePage }] } : {}),
  };
}

function activityIn(scene: PresenceScene, say: Translator, clipsToday: number) {
  switch (scene.kind) {
    case 'watching':
      return { type: ACTIVITY_WATCHING, details: say(presenceMessages.watching, { count: scene.streams }) };
    case 'editing':
      return {
        type: ACTIVITY_PLAYING,
        details: say(presenceMessages.editing),
        ...(clipsToday > 0 ? { state: say(presenceMessages.clipsToday, { count: clipsToday }) } : {}),
      };
    case 'creating':
      return { type: ACTIVITY_PLAYING, details: say(presenceMessages.creating) };
  }
}
