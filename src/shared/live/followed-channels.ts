/** A Twitch channel that the user follows. */
export interface FollowedChannel {
  /** The login, in lower case. */
  readonly channel: string;
  readonly name: string;
  /** As Twitch writes the date. */
  readonly followedAt: string | null;
  readonly avatarUrl: string | null;
  readonly followers: number | null;
}

/** "reconnect": the connection is from before follows could be read. */
export type FollowsFailure = 'signed-out' | 'reconnect' | 'failed';

export type FollowedChannels =
  | { readonly ok: true; readonly channels: readonly FollowedChannel[] }
  | { readonly ok: false; readonly reason: FollowsFailure };
