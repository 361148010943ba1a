import { expect, test } from 'vitest';
import { defaultSettings } from '../settings/app-settings.ts';
import { captionChoiceOf, withCaptionStyle } from './caption-choice.ts';
import { findingProgress } from './progress.ts';
import { highlightsKey } from './vod-key.ts';

test.each([
  ['twitch:12345678901234567890', 'twitch:12345678901234567890'],
  ['twitch:123456789012345678901', null],
  ['kick:0A1B2C3D-0000-4000-8000-00000000ABCD', 'kick:0a1b2c3d-0000-4000-8000-00000000abcd'],
  ['youtube:a-b_c123456', 'youtube:a-b_c123456'],
  ['youtube:a-b_c12345', null],
  ['web:12345', null],
  ['constructor:1', null],
  ['12345', null],
])('the service knows %s as %s', (text, key) => {
  expect(highlightsKey(text)).toBe(key);
});

test.each([
  [{ fetched: 1, heard: 1 }, 0, 0.75],
  [{ fetched: 1, heard: 1 }, 1, 1],
  [{ fetched: 0.5, heard: 0.2 }, 0, 0.184],
  [{ fetched: Number.NaN, heard: 7 }, -3, 0.638],
])('%j of a VOD and %d of the service make %d', (shares, service, progress) => {
  expect(findingProgress(shares, service)).toBe(progress);
});

test("captions are written in the stream's language unless the user wants their own", () => {
  const settings = defaultSettings('', true, true);
  expect(captionChoiceOf(settings, 'pt-BR')).toEqual({ style: 'short', emojis: true, hashtags: false });
  const mine = captionChoiceOf({ ...settings, highlightCaptionLanguage: 'mine' }, 'pt-BR');
  expect(withCaptionStyle(mine, 'detailed')).toEqual({ ...mine, style: 'detailed', language: 'pt' });
});
