/*
 * Checks that serviceClips keeps asking while the service is still listing, then returns the
 * viewers' clips, and gives null when the listing fails. Session and VOD are mocked, so only the
 * requests to the test service are real.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { VodId } from '../../shared/links/vod-ids.ts';
import { testService } from '../sign-in/stand-in-user.ts';
import { serviceClips } from './service-clips.ts';
import { testVod } from './stand-in-workshop.ts';

vi.mock('../sign-in/session.ts', () => ({ sessionToken: () => 'a token' }));
vi.mock('./vod-for-highlights.ts', () => ({ vodForHighlights: async () => testVod() }));
afterEach(() => vi.unstubAllEnvs());

test('the service lists the clips that viewers took, as soon as it has counted them', async () => {
  const service = await testService();
  vi.stubEnv('STROVIA_API_URL', service.address);
  const clip = { start: 5, seconds: 30, title: 'wow', views: 7, by: 'Ben' };
  // The first call uses up two answers, 'listing' and 'done', and the second call gets 'failed'.
  const answers = [
    { listing: 'listing', progress: 0.5 },
    { listing: 'done', viewerClips: [clip] },
    { listing: 'failed', why: 'no-token' },
  ];
  const bodies: unknown[] = [];
  service.script['POST /v1/highlights/twitch:1/list'] = async (request) => {
    bodies.push(await request.json());
    return Response.json(answers.shift());
  };
  expect(await serviceClips('a-vod' as VodId)).toEqual([clip]);
  expect(bodies[0]).toEqual({ channel: 'Luna', clips: true });
  expect(await serviceClips('a-vod' as VodId)).toBeNull();
});
