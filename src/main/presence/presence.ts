import type { presenceRequests } from '../../bridge/channels/presence.ts';
import type { PresenceScene } from '../../shared/presence/presence-scene.ts';
import { translator } from '../../shared/words/translator.ts';
import { buildSettings } from '../build-settings.ts';
import type { Handlers } from '../core/handlers.ts';
import { currentSettings, onSettingsChange } from '../core/settings.ts';
import { uiLanguage } from '../core/translate.ts';
import { devSetting, settingsEnvironment } from '../dev-settings.ts';
import { addClipToday, clipsToday, loadClipsToday } from './clips-today.ts';
import { greetDiscord } from './discord-connection.ts';
import { discordSocketPaths, openDiscordSocket } from './discord-socket.ts';
import { createPresenceClient, type PresenceClient } from './presence-client.ts';
import { presenceLine } from './presence-line.ts';

let client: PresenceClient | null = null;
let startedAt = 0;
let scene: PresenceScene = { kind: 'creating' };
let midnight: NodeJS.Timeout | undefined;
let hasWarned = false;

/** Shows on the user's Discord profile what they are doing. A build that Discord doesn't know shows nothing. */
export async function startPresence() {
  const application = devSetting('STROVIA_DISCORD_APPLICATION') ?? buildSettings.discordApplication;
  if (!application) return;
  startedAt = Date.now();
  const paths = discordSocketPaths(process.platform, settingsEnvironment());
  client = createPresenceClient(async () => {
    const socket = await openDiscordSocket(paths);
    return socket && greetDiscord(socket, application);
  }, warnOnce);
  onSettingsChange(updatePresence);
  await loadClipsToday().catch(warnOnce);
  updatePresence();
}

export const presenceHandlers: Handlers<keyof typeof presenceRequests> = {
  reportPresence: (reported) => {
    scene = reported;
    updatePresence();
  },
};

/** A clip is finished: the profile counts those of the day. */
export async function countClipToday() {
  await addClipToday();
  updatePresence();
}

export function stopPresence() {
  clearTimeout(midnight);
  client?.show(null);
  client = null;
}

function updatePresence() {
  if (!client) return;
  clearTimeout(midnight);
  if (!currentSettings().discordPresence) return client.show(null);
  const count = clipsToday();
  client.show(presenceLine(scene, translator(uiLanguage()), startedAt, count));
  // The count disappears with its day.
  if (count > 0) midnight = setTimeout(updatePresence, untilMidnight() + 1000).unref();
}

function untilMidnight(): number {
  const now = new Date();
  return new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1).getTime() - now.getTime();
}

/** Discord comes and goes: only the first failure says anything. */
function warnOnce(error: unknown) {
  if (!hasWarned) console.warn('[discord] presence:', error);
  hasWarned = true;
}
