/*
 * Pins how names are found in file names, with streamers whose names contain one another or are
 * very short.
 */
import { expect, test } from 'vitest';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { streamerNamedIn } from './streamer-named-in.ts';

const streamer = (id: string, name: string, channel = `${id}-channel`): Streamer => ({
  ...{ id, name, channel, platform: 'twitch', favourite: false },
});
const streamers = [
  streamer('mila', 'Mila'),
  streamer('mila-rose', 'Mila Rose'),
  streamer('al', 'Al', 'al'),
  streamer('jo', 'Jo Li'),
  streamer('zoe', 'Zoë', 'zoe_plays'),
];

// "similar" contains "mila", but only inside a word; "joli" is too short to count as a joined "Jo
// Li".
test.each([
  ['2026-05-01 mila - best moment.mp4', 'mila'],
  ['milarose_clip.mp4', 'mila-rose'],
  ['Mila Rose.mp4', 'mila-rose'],
  ['al.mp4', null],
  ['joli.mp4', null],
  ['jo-li.mp4', 'jo'],
  ['similar.mp4', null],
  ['zoe.plays.mp4', 'zoe'],
])('%s', (name, expected) => {
  expect(streamerNamedIn(name, streamers)).toBe(expected);
});
