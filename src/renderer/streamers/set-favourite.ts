/*
 * Stores a streamer's favourite mark by copying the document; an unknown id changes no streamer.
 */
import { editAccounts } from '../stores/accounts-mirror.ts';

export const setFavourite = (streamerId: string, favourite: boolean) =>
  editAccounts((accounts) => ({
    ...accounts,
    streamers: accounts.streamers.map((streamer) =>
      streamer.id === streamerId ? { ...streamer, favourite } : streamer,
    ),
  }));
