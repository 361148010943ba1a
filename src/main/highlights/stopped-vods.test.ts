import { expect, test } from 'vitest';
import { keptStops } from './stopped-vods.ts';

const DAY = 24 * 3_600_000;

test('the newest stops are kept, for ninety days', () => {
  const now = 1000 * DAY;
  const stopped = Object.fromEntries(
    Array.from({ length: 600 }, (_, place) => [`twitch:${place}`, now - place * 1000]),
  );
  const kept = keptStops({ version: 1, stopped: { 'twitch:old': now - 91 * DAY, ...stopped } }, now);
  expect(Object.keys(kept.stopped)).toHaveLength(500);
  expect(kept.stopped).not.toHaveProperty('twitch:599');
  expect(keptStops({ version: 1, stopped: { 'twitch:old': now - 91 * DAY } }, now).stopped).toEqual({});
});
