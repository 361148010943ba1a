import type { Handlers } from '../../core/handlers.ts';
import { trackUsageOnce } from '../../reports/track-usage.ts';
import { followedChannels } from './followed-channels.ts';
import { cancelTwitchConnect, connectTwitch, currentTwitchStatus, disconnectTwitch } from './twitch-connection.ts';

export const twitchHandlers: Handlers<
  'twitchStatus' | 'twitchConnect' | 'twitchCancel' | 'twitchDisconnect' | 'twitchFollows'
> = {
  twitchStatus: currentTwitchStatus,
  twitchConnect: connectTwitch,
  twitchCancel: cancelTwitchConnect,
  twitchDisconnect: disconnectTwitch,
  twitchFollows: async () => {
    const answer = await followedChannels();
    if (!answer.ok) {
      const { reason } = answer;
      trackUsageOnce(`follows_import_failed ${reason}`, 'follows_import_failed', { reason });
    }
    return answer;
  },
};
