/*
 * Sorts the streamers once by the chosen order and then deals them out into sections, so each
 * section keeps that order. Live status and the state of the check come from the caller, and
 * nothing is stored or changed here. The name settles whatever the chosen order leaves equal.
 */
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import type { LiveCheck, LiveStatus } from '../../shared/live/live-status.ts';
import { TELLS_STATUS } from '../../shared/live/telling-sites.ts';
import { holds } from '../words/fold.ts';

/**
 * The type is derived from this list, so a new order added here must also get its comparison in
 * sortStreamers to compile.
 */
export const SORT_ORDERS = ['viewers', 'name', 'game', 'recent'] as const;
export type SortOrder = (typeof SORT_ORDERS)[number];

interface RailSections {
  /** Those who are live, the favourites by themselves. */
  readonly favourites: readonly Streamer[];
  readonly live: readonly Streamer[];
  readonly offline: readonly Streamer[];
  /** Those who have not been looked up yet: nobody may say that they are offline. */
  readonly unchecked: readonly Streamer[];
}

export interface Known {
  readonly status: Readonly<Record<string, LiveStatus>> | null;
  readonly check: LiveCheck;
}

/**
 * A missing number counts as -1 and so comes after a true 0: for 10 and null the result is -1 - 10
 * = -11, which puts the 10 first.
 */
const mostFirst = (one: number | null | undefined, other: number | null | undefined) => (other ?? -1) - (one ?? -1);

/** The list of streamers in its order. YouTube can't be looked up, so its streamers stand with the offline ones. */
export function sortStreamers(
  streamers: readonly Streamer[],
  { status, check }: Known,
  order: SortOrder,
  language: string,
): RailSections {
  const names = new Intl.Collator(language, { numeric: true, sensitivity: 'base' });
  const statusOf = ({ id }: Streamer) => status?.[id];
  // Offline streamers can fall back on the last known category. Those without one get a character
  // that sorts behind ordinary names.
  const gameOf = (streamer: Streamer) => statusOf(streamer)?.category ?? check.lastCategory[streamer.id] ?? '\uffff';
  // The start of the stream counts first, and the last time live only where there is no start.
  const lately = (streamer: Streamer) => statusOf(streamer)?.startedAt ?? statusOf(streamer)?.lastLiveAt;
  const byName = (one: Streamer, other: Streamer) => names.compare(one.name, other.name);
  const orders: Record<SortOrder, (one: Streamer, other: Streamer) => number> = {
    // Equal or missing viewer counts give 0, which hands over to the more recent stream.
    viewers: (one, other) =>
      mostFirst(statusOf(one)?.viewers, statusOf(other)?.viewers) || mostFirst(lately(one), lately(other)),
    name: byName,
    game: (one, other) => names.compare(gameOf(one), gameOf(other)),
    recent: (one, other) => mostFirst(lately(one), lately(other)),
  };
  const waiting = new Set(check.unchecked);
  // On a site that tells its status, a missing entry also means not looked up yet. With status
  // null, that holds for all streamers of such sites.
  const isUnchecked = ({ id, platform }: Streamer) => waiting.has(id) || (TELLS_STATUS[platform] && !status?.[id]);
  const isLive = (streamer: Streamer) => statusOf(streamer)?.live ?? false;
  // toSorted leaves the caller's array untouched.
  const sorted = streamers.toSorted((one, other) => orders[order](one, other) || byName(one, other));
  return {
    favourites: sorted.filter((streamer) => isLive(streamer) && streamer.favourite),
    live: sorted.filter((streamer) => isLive(streamer) && !streamer.favourite),
    offline: sorted.filter((streamer) => !isLive(streamer) && !isUnchecked(streamer)),
    unchecked: sorted.filter(isUnchecked),
  };
}

export const matches = ({ name, channel }: Streamer, typed: string) => holds(`${name} ${channel}`, typed);
