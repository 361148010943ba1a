/** What is known of one streamer's stream. Times are in epoch ms; null where the site doesn't say. */
export interface LiveStatus {
  readonly live: boolean;
  readonly avatarUrl: string | null;
  readonly viewers: number | null;
  readonly category: string | null;
  readonly title: string | null;
  /** When the running stream began. */
  readonly startedAt: number | null;
  /** When they were last seen live, or else when their last stream began. */
  readonly lastLiveAt: number | null;
}

export const OFFLINE: LiveStatus = {
  live: false,
  avatarUrl: null,
  viewers: null,
  category: null,
  title: null,
  startedAt: null,
  lastLiveAt: null,
};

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

/** The live status of the user's streamers, by their ids. YouTube's can't be looked up and have none. */
export interface LiveStatusSnapshot {
  readonly status: Readonly<Record<string, LiveStatus>>;
  readonly check: LiveCheck;
}
