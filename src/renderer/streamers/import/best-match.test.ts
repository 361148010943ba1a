import { expect, test } from 'vitest';
import type { StreamerSearchResult } from '../../../shared/live/streamer-search.ts';
import { bestMatch } from './best-match.ts';

const onSite = (platform: 'twitch' | 'kick', channel: string): StreamerSearchResult => ({
  ...{ platform, channel, name: channel.toUpperCase(), avatarUrl: null, followers: 1, live: false },
});
const fans = onSite('kick', 'luna-fans');

test.each([
  ['luna', [fans], 'named'],
  ['luna', [fans, onSite('kick', 'luna')], 'luna'],
  ['lun', [onSite('twitch', 'luna'), fans], 'luna'],
  ['luna', [], 'named'],
])('Enter after "%s" adds the channel that was meant', (typed, found, meant) => {
  expect(bestMatch(typed, found, { channel: 'named' })).toMatchObject({ channel: meant });
});
