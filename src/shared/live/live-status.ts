/** What is known of one streamer's stream. */
export interface LiveStatus {
  readonly live: boolean;
  readonly avatarUrl: string | null;
}

/** How the live checks stand. */
export interface LiveCheck {
  /** The first statuses are known. */
  readonly ready: boolean;
  /** The platforms can't be reached. */
  readonly offline: boolean;
  /** Streamers, by their ids, who have not been looked up since the start. */
  readonly unchecked: readonly string[];
  /** Those whose status was remembered from an earlier run and is not confirmed yet. */
  readonly stale: readonly string[];
  /** By streamer id. */
  readonly lastCategory: Readonly<Record<string, string>>;
  /** Addresses of pictures, by `avatarKey`. */
  readonly lastAvatar: Readonly<Record<string, string>>;
}

/** The live status of all of the user's streamers, by their ids. */
export interface LiveStatusSnapshot {
  readonly status: Readonly<Record<string, LiveStatus>>;
  readonly check: LiveCheck;
}
