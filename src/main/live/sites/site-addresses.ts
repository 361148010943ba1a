/*
 * Gives the addresses of the sites' interfaces, which a dev setting can replace; the setting is
 * looked up at each call.
 */
import { devSetting } from '../../dev-settings.ts';

export const helixBaseUrl = () => devSetting('STROVIA_HELIX_URL') ?? 'https://api.twitch.tv/helix';
export const twitchGqlUrl = () => devSetting('STROVIA_TWITCH_GQL_URL') ?? 'https://gql.twitch.tv/gql';
export const twitchValidateUrl = () =>
  devSetting('STROVIA_TWITCH_VALIDATE_URL') ?? 'https://id.twitch.tv/oauth2/validate';
export const kickBaseUrl = () => devSetting('STROVIA_KICK_URL') ?? 'https://kick.com';
