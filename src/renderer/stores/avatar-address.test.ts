import { expect, test } from 'vitest';
import { avatarKey } from '../../shared/live/avatar-key.ts';
import { avatarUrl } from './avatar-address.ts';

test('a channel is asked for without the sign in front of its handle', () => {
  const streamer = { platform: 'youtube', channel: '@Ada Live' } as const;
  expect(avatarUrl(streamer, 'https://pictures.test')).toBe('https://pictures.test/youtube/Ada%20Live');
  expect(avatarKey(streamer)).toBe('youtube:ada live');
  expect(avatarUrl({ platform: 'kick', channel: 'ada' }, 'https://pictures.test')).toBeUndefined();
});
