/*
 * Checks the wording of past times and the order and grouping of streamers. Fixed times and a
 * small cast of streamers make each expected text and order exact, with no clock or store
 * involved.
 */
import { expect, test } from 'vitest';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { type LiveStatus, OFFLINE } from '../../shared/live/live-status.ts';
import { translator } from '../../shared/words/translator.ts';
import { lastLiveText } from './last-live.ts';
import { type SortOrder, sortStreamers } from './sort-streamers.ts';

const HOUR = 3_600_000;
const NOW = Date.UTC(2027, 0, 1);

// The rows sit near the unit limits: 5.9 hours are rounded down to 5, a time in the future reads
// as "just now", and 8 days already count as a week.
test.each([
  [null, null],
  [NOW - 30_000, 'just now'],
  [NOW + HOUR, 'just now'],
  [NOW - 60_000, '1 minute ago'],
  [NOW - 5.9 * HOUR, '5 hours ago'],
  [NOW - 30 * HOUR, 'yesterday'],
  [NOW - 8 * 24 * HOUR, 'last week'],
  [NOW - 800 * 24 * HOUR, '2 years ago'],
])('somebody live at %s was live %s', (time, text) => {
  expect(lastLiveText(time, NOW, translator('en'))).toBe(text);
});

/**
 * Only the id "you" is on YouTube, which puts one streamer without a status among the offline
 * ones.
 */
const streamer = (id: string, favourite = false): Streamer => ({
  id,
  name: id,
  channel: id,
  platform: id === 'you' ? 'youtube' : 'twitch',
  favourite,
});
const live = (viewers: number | null, category: string, startedAt: number): LiveStatus => ({
  ...OFFLINE,
  live: true,
  viewers,
  category,
  startedAt,
});
const streamers = [
  streamer('ann'),
  streamer('bob', true),
  streamer('cat'),
  streamer('dan'),
  streamer('eve'),
  streamer('you'),
  streamer('zoe'),
];
/**
 * Neither "you" nor "zoe" has an entry. The cat has no viewer count, so it must come after ann by
 * viewers, yet its later start puts it first by "recent".
 */
const status = {
  ann: live(10, 'Chess', 5),
  bob: live(5, 'Art', 4),
  cat: live(null, 'Art', 9),
  dan: { ...OFFLINE, lastLiveAt: 3 },
  eve: { ...OFFLINE, lastLiveAt: 7 },
};
const check = {
  ready: true,
  offline: false,
  unchecked: ['zoe'],
  stale: [],
  lastCategory: { dan: 'Chess' },
  lastAvatar: {},
};

// Bars part the favourites, the other live ones and the offline ones. By viewers, eve precedes dan
// because neither has a count and 7 is later than 3.
test.each<[SortOrder, string]>([
  ['viewers', 'bob | ann cat | eve dan you'],
  ['name', 'bob | ann cat | dan eve you'],
  ['game', 'bob | cat ann | dan eve you'],
  ['recent', 'bob | cat ann | eve dan you'],
])('by %s the live ones stand first, and who is not looked up yet counts as neither', (order, expected) => {
  const { favourites, live: others, offline, unchecked } = sortStreamers(streamers, { status, check }, order, 'en');
  expect([favourites, others, offline].map((list) => list.map(({ id }) => id).join(' ')).join(' | ')).toBe(expected);
  expect(unchecked.map(({ id }) => id)).toEqual(['zoe']);
});
