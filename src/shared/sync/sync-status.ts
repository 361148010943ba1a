/** How much one of the two setups holds that meet at an account's first sync on a computer. */
export interface SetupCounts {
  readonly streamers: number;
  readonly socials: number;
  readonly templates: number;
}

export type SyncStatus =
  | { readonly state: 'off' }
  | {
      readonly state: 'on';
      /** Milliseconds since 1970; null before the first sync of this run. */
      readonly lastSyncedAt: number | null;
      /** The last sync failed. */
      readonly offline: boolean;
    }
  /** The user has to say which setup to keep. */
  | { readonly state: 'choice'; readonly computer: SetupCounts; readonly account: SetupCounts };
