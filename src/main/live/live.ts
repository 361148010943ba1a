import type { Shell } from '../../platform/shell.ts';
import type { Handlers } from '../core/handlers.ts';
import { onSettingsChange } from '../core/settings.ts';
import { captureHandlers } from './capture/capture-handler.ts';
import { searchStreamers } from './search/search-streamers.ts';
import { askSitesThrough } from './sites/browser-requests.ts';
import { currentSoundCorrections } from './sound-sync/sound-corrections.ts';
import { startLiveChecks } from './status/live-checks.ts';
import { liveStatusHandlers } from './status/live-status-handlers.ts';
import { openStreams } from './streams/open-streams.ts';
import { serveLiveStreams } from './streams/serve-streams.ts';
import { streamHandlers } from './streams/stream-handlers.ts';
import { restoreTwitchConnection } from './twitch/restore-twitch.ts';
import { twitchHandlers } from './twitch/twitch-handlers.ts';

export const liveHandlers = {
  ...liveStatusHandlers,
  ...streamHandlers,
  ...captureHandlers,
  ...twitchHandlers,
  soundCorrections: currentSoundCorrections,
  searchStreamers: (query) => searchStreamers(query),
} satisfies Partial<Handlers>;

/** Before the page asks for streams. */
export function serveStreams() {
  serveLiveStreams();
  onSettingsChange(() => {
    for (const stream of openStreams()) stream.followSettings();
  });
}

/** Whether the connection stands or not, from then on the streamers are looked up. */
export async function startWatching(shell: Pick<Shell, 'requestInBrowser'>) {
  askSitesThrough(shell);
  await restoreTwitchConnection().finally(startLiveChecks);
}

/** While reports can still be sent. */
export function reportRecordings() {
  for (const { recording } of openStreams()) recording?.report();
}
