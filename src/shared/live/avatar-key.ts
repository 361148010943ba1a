import { streamerKey } from '../accounts/streamers.ts';

/** Under this key the live checks keep a streamer's latest picture. */
export const avatarKey = streamerKey;
