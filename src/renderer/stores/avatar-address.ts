import type { Streamer } from '../../shared/accounts/accounts-document.ts';

type Channel = Pick<Streamer, 'platform' | 'channel'>;

const bareChannel = ({ channel }: Channel) => channel.replace(/^@/, '');

/** The picture at the public service that has them by channel; it has none of Kick's. */
export const avatarUrl = (streamer: Channel, service: string) =>
  streamer.platform === 'kick'
    ? undefined
    : `${service}/${streamer.platform}/${encodeURIComponent(bareChannel(streamer))}`;
