import { expect, test } from 'vitest';
import { LoginsSchema, parseSession, sessionLapsed, UserSchema } from './session-record.ts';

const MINUTE = 60_000;
const WEEK = 7 * 24 * 60 * MINUTE;
const NOW = 1_800_000_000_000;
const user = { id: 'a', name: 'Ana', email: 'ana@example.com', image: null };

test.each([
  ['a week after the last check-in', { checkedInAt: NOW - WEEK }, false],
  ['longer after it', { checkedInAt: NOW - WEEK - 1 }, true],
  ['on a clock that is ten minutes back', { seenAt: NOW + 10 * MINUTE }, false],
  ['on one that is further back', { seenAt: NOW + 10 * MINUTE + 1 }, true],
  ['seen before it was checked in', { seenAt: NOW - 1 }, true],
  ['without sane times', { checkedInAt: Number.NaN }, true],
])('%s a session has lapsed: %s', (_, times, lapsed) => {
  const session = { token: 't', user: { ...user, username: null }, checkedInAt: NOW, seenAt: NOW, ...times };
  expect(sessionLapsed(session, NOW)).toBe(lapsed);
});

test('a stored session is read as far as it is sound', () => {
  const stored = {
    token: 't',
    user,
    provider: 'myspace',
    logins: ['discord', 'x', 'twitch'],
    checkedInAt: 9,
    seenAt: 5,
  };
  expect(parseSession(JSON.stringify(stored), NOW)).toEqual({
    token: 't',
    user: { ...user, username: null },
    logins: ['twitch', 'discord'],
    checkedInAt: 9,
    seenAt: 9,
  });
  expect(parseSession(JSON.stringify({ token: 't', user, logins: 'twitch' }), NOW)).toMatchObject({ seenAt: NOW });
  expect(parseSession(JSON.stringify({ ...stored, token: '' }), NOW)).toBeNull();
  expect(parseSession(JSON.stringify({ ...stored, user: { ...user, image: 1 } }), NOW)).toBeNull();
});

test('the service names a user as typed, and the logins by their providers', () => {
  const named = (names: object) => UserSchema.parse({ ...user, ...names }).username;
  expect(named({ username: 'ana_clips', displayUsername: 'Ana_Clips' })).toBe('Ana_Clips');
  expect(named({ username: 'ana_clips', displayUsername: null })).toBe('ana_clips');
  expect(named({})).toBeNull();
  expect(LoginsSchema.parse([{ providerId: 'google' }, null, { providerId: 'kick' }, 'twitch'])).toEqual([
    'kick',
    'google',
  ]);
});
