import { expect, test } from 'vitest';
import { type Routes, routeFor } from './routes.ts';

const routes: Routes = Object.fromEntries(
  ['GET /jobs/{id}', 'GET /jobs/{id}/moments/{place}', 'GET /jobs/all', 'POST /jobs/{id}', 'POST /batch/'].map(
    (route) => [route, (_, ...parts) => new Response([route, ...parts].join(' | '))],
  ),
);

test.each([
  ['GET', '/jobs/7', 'GET /jobs/{id} | 7'],
  ['POST', '/jobs/7', 'POST /jobs/{id} | 7'],
  ['GET', '/jobs/all', 'GET /jobs/all'],
  ['GET', '/jobs/7/moments/2', 'GET /jobs/{id}/moments/{place} | 7 | 2'],
  ['POST', '/batch/', 'POST /batch/'],
  ['GET', '/jobs/7/moments', undefined],
  ['GET', '/jobs/', undefined],
  ['DELETE', '/jobs/7', undefined],
])('%s %s is answered by %s', async (method, path, route) => {
  const answer = await routeFor(routes, `${method} ${path}`)?.(new Request('http://service'));
  expect(await answer?.text()).toBe(route);
});
