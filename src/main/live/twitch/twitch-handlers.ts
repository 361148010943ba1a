import type { Handlers } from '../../core/handlers.ts';
import { cancelTwitchConnect, connectTwitch, currentTwitchStatus, disconnectTwitch } from './twitch-connection.ts';

export const twitchHandlers: Handlers<'twitchStatus' | 'twitchConnect' | 'twitchCancel' | 'twitchDisconnect'> = {
  twitchStatus: currentTwitchStatus,
  twitchConnect: connectTwitch,
  twitchCancel: cancelTwitchConnect,
  twitchDisconnect: disconnectTwitch,
};
