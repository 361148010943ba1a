import type { Streamer } from '../accounts/accounts-document.ts';
import { normalizeHandle } from '../accounts/handle.ts';

/** Under this key the live checks keep a streamer's latest picture. */
export const avatarKey = ({ platform, channel }: Pick<Streamer, 'platform' | 'channel'>) =>
  `${platform}:${normalizeHandle(channel).toLowerCase()}`;
