/*
 * Checks that a remembered quality is fixed when a stream opens, while a streamer's own pick
 * outranks it.
 */
import { expect, test, vi } from 'vitest';
import { firstChoice, keepPick, wantedQuality } from './quality-choice.ts';

/**
 * The mock hands out this very object, so assigning to it changes the setting.
 */
const settings = { viewQuality: 'auto' };
vi.mock('../../../stores/settings-store.ts', () => ({ settingsNow: () => settings }));

test('what is picked for one stream is for those that open later, and comes back with its streamer', () => {
  const open = firstChoice('luna');
  keepPick('mila', '480p30');
  settings.viewQuality = '480p30';
  expect([open, firstChoice('ada')].map(wantedQuality)).toEqual(['auto', '480p30']);
  settings.viewQuality = '1080p60';
  expect(wantedQuality(firstChoice('mila'))).toBe('480p30');
});
