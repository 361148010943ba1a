/** A channel that answers to the typed name. */
export interface StreamerSearchResult {
  readonly platform: 'twitch' | 'kick';
  /** The Twitch login or the Kick slug, in lower case. */
  readonly channel: string;
  readonly name: string;
  readonly avatarUrl: string | null;
  readonly followers: number;
  readonly live: boolean;
}
