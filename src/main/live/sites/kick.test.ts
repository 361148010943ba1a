/*
 * Checks which failures kickChannel turns into an offline status and which it passes on, with
 * fetch stubbed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { OFFLINE } from '../../../shared/live/live-status.ts';
import { kickChannel } from './kick.ts';

afterEach(() => void vi.unstubAllGlobals());

test('a channel that is gone is offline, one that Kick tells nothing about is not', async () => {
  // One for each request, in order. A 403 would make askKick turn to the browser, for later tests
  // too.
  const statuses = [404, 500];
  vi.stubGlobal('fetch', async () => new Response(null, { status: statuses.shift() ?? 200 }));
  expect(await kickChannel('@Gone')).toEqual({ status: OFFLINE, playbackUrl: null });
  await expect(kickChannel('other')).rejects.toThrow('500');
});
