/*
 * Puts scripted answers in place of the service's own and checks what a job makes of them: limits,
 * work done elsewhere, refusals, failures, grown broadcasts and lists from viewers' clips.
 * `scripted` maps short names such as 'POST claim' to addresses and notes each request in `asked`.
 * The order of the answers in a script is the order in which the job gets them, so it decides
 * which path the job takes.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { HighlightList, JobStateAnswer } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import { SiteBusyError, SiteError, SiteUnreachableError } from '../../vods/fetching/site-errors.ts';
import { startWorkshop, testVod } from '../stand-in-workshop.ts';
import { findHighlights, openJob } from './open-job.ts';

afterEach(() => vi.unstubAllEnvs());

/** What the service of source builds never says, and another one may. */

const VOD = testVod();
const allowance = { available: true, hoursLeft: 2, resetsAt: 0, paused: false };
/**
 * Each highlight reaches 10 s to both sides, so a time of 50 gives 40 to 60. `changes` comes last
 * and can replace the 200 s as well.
 */
const listOf = (times: number[], changes: Partial<HighlightList> = {}): HighlightList => ({
  highlights: times.map((time) => ({ time, start: time - 10, end: time + 10, level: 'likely', score: time })),
  seconds: 200,
  ...changes,
});

/** Answers one after the other; the last one stays. */
async function scripted(answers: Record<string, (object | number)[]>) {
  const workshop = await startWorkshop();
  const asked: string[] = [];
  const bodies: unknown[] = [];
  // The answers of a test are spread last, so they replace these defaults.
  const all = { 'GET allowance': [allowance], 'POST captions': [{ phase: 'unavailable' }], ...answers };
  for (const [name, list] of Object.entries(all)) {
    // A bare 'GET' has no path and asks for the VOD itself, at /v1/highlights/twitch:1, while
    // 'POST claim' goes to /v1/highlights/twitch:1/claim. The allowance belongs to no VOD and gets
    // no key.
    const [method, path = ''] = name.split(' ');
    const address = path === 'allowance' ? path : [VOD.key, path].filter(Boolean).join('/');
    workshop.service.script[`${method} /v1/highlights/${address}`] = async (request) => {
      asked.push(name);
      if (request.headers.get('content-type') === 'application/json') bodies.push(await request.json());
      // The lists are used up in place, but the last answer is never taken out. A job that keeps
      // asking gets it again and again.
      const next = list.length > 1 ? list.shift() : list[0];
      // A number is a status with an empty object as its body.
      return typeof next === 'number' ? new Response('{}', { status: next }) : Response.json(next);
    };
  }
  return { ...workshop, asked, bodies };
}

const send = (parts: number[], pictures: number[] = []) => ({ answer: 'send', progress: 0, send: { parts, pictures } });
const NONE: JobStateAnswer = { phase: 'none' };

test('an account whose hours are too few learns how many it takes', async () => {
  const claim = { answer: 'limit', limit: 'hours', hoursNeeded: 6, allowance: { ...allowance, secondsLeft: 1800 } };
  const { shop, reaches } = await scripted({ GET: [NONE], 'POST claim': [claim] });
  findHighlights(shop, VOD, null);
  // The 1800 seconds left in the claim's answer become 0.5 hours, and the `hoursLeft` of 2 beside
  // them is not what shows.
  expect(await reaches('limit')).toMatchObject({ limit: 'hours', hoursNeeded: 6, hours: { left: 0.5, perWeek: 15 } });
});

test('another computer prepares the VOD, and this one shows how far it is', async () => {
  const working = { phase: 'finding', progress: 0.5, send: null };
  const { shop, reaches, heard } = await scripted({
    GET: [NONE, working, working, { phase: 'done', result: listOf([50]) }],
    'POST claim': [{ answer: 'wait', progress: 0.2 }],
  });
  findHighlights(shop, VOD, null);
  // 0.2 comes from the answer to the claim, before the first 0.5 of the state is shown.
  expect(await reaches('finding')).toMatchObject({ progress: 0.2 });
  await reaches('done');
  expect(heard).toEqual([]);
});

// After the 409 the job asks for the state again. That wants nothing more to be sent, so the job
// just follows along until the list is there.
test('a part that somebody else has sent by then is no failure', async () => {
  const { shop, reaches, phases } = await scripted({
    GET: [NONE, { phase: 'finding', progress: 0.9, send: null }, { phase: 'done', result: listOf([50]) }],
    'POST claim': [send([0])],
    'PUT parts/0': [409],
  });
  findHighlights(shop, VOD, null);
  await reaches('done');
  expect(phases()).not.toContain('failed');
});

test.each([
  ['parts', { 'POST claim': [send([0])], 'PUT parts/0': [409] }, 'PUT parts/0'],
  ['parts and pictures', { 'POST claim': [send([0], [50])], 'PUT parts/0': [409] }, 'PUT parts/0'],
  ['pictures', { 'POST claim': [send([], [50])], 'PUT pictures': [409] }, 'PUT pictures'],
])('a service that asks for %s and takes none is left alone after three rounds', async (_, answers, sent) => {
  const { parts, pictures } = (answers['POST claim'][0] as ReturnType<typeof send>).send;
  // This answer stays the last one and asks for the same things each time, so only the count of
  // refused rounds can end the job.
  const working = { phase: 'preparing', progress: 0, send: { parts, pictures } };
  const { shop, reaches, asked } = await scripted({ GET: [NONE, working], 'POST failed': [404], ...answers });
  findHighlights(shop, VOD, null);
  expect(await reaches('failed')).toMatchObject({ failure: 'error' });
  // In the second row pictures are wanted too, but the rounds are counted by the part.
  expect(asked.filter((name) => name === sent)).toHaveLength(3);
});

test.each([
  ['refuses', new SiteError('the site answered 451', 451), 'site-refused', 'gone', 'gone'],
  ['has nothing there', new SiteError('the VOD has nothing there'), null, 'gone', 'gone'],
  ['is busy', new SiteBusyError('too many requests'), 'site-busy', 'error', 'error'],
  ["can't be reached", new SiteUnreachableError('no answer'), 'site-unreachable', 'offline', 'offline'],
])('a site that %s ends the job, unless another computer takes it', async (_, error, why, told, failure) => {
  const { shop, played, reaches, bodies } = await scripted({
    GET: [NONE],
    'POST claim': [send([0])],
    'POST hand-back': [404],
    'POST failed': [{ answer: 'noted', allowance }],
  });
  played.site = async () => {
    throw error;
  };
  findHighlights(shop, VOD, null);
  expect(await reaches('failed')).toMatchObject({ failure });
  // The first body is that of the claim. A reason to hand the VOD back comes before the one for
  // the failure; without such a reason, as when the VOD has nothing there, only the failure is
  // told.
  expect(bodies.slice(1)).toEqual([...(why ? [{ why }] : []), { why: told }]);
});

test('a VOD that was handed back is followed, and fails for its first reason when nobody takes it', async () => {
  const { shop, played, reaches, phases } = await scripted({
    GET: [NONE, { phase: 'preparing', progress: 0.4, send: null }, { phase: 'preparing', progress: 0, open: true }],
    'POST claim': [send([0])],
    'POST hand-back': [{ answer: 'wait', progress: 0.1 }],
    'POST failed': [404],
  });
  played.site = async () => {
    throw new SiteUnreachableError('no answer');
  };
  findHighlights(shop, VOD, null);
  // `open` in the last answer means that nobody has taken the VOD. The job then fails with the
  // error it had before handing back, which was the unreachable site.
  expect(await reaches('failed')).toMatchObject({ failure: 'offline' });
  expect(phases()).toEqual(['processing', 'finding', 'failed']);
});

test('a service that fails once gets the VOD again, and is given up after that', async () => {
  const { shop, reaches, asked } = await scripted({
    GET: [NONE, { phase: 'failed' }, { phase: 'failed' }],
    'POST claim': [send([], [50])],
    'POST failed': [404],
  });
  findHighlights(shop, VOD, null);
  expect(await reaches('failed')).toMatchObject({ failure: 'error' });
  // One claim at the start and one after the first 'failed'. The second 'failed' leads to no third
  // claim.
  expect(asked.filter((name) => name === 'POST claim')).toHaveLength(2);
});

// The list covers 200 s. While the broadcast goes on, 1199 s more are too little for an offer and
// 1200 s are enough; once it has ended, 300 s more already are.
test.each([
  ['goes on and has grown little', { seconds: 1399, growing: true }, { covers: 200 }],
  ['goes on and has grown', { seconds: 1400, growing: true }, { offer: { from: 200, seconds: 1400, growing: true } }],
  ['has ended much later', { seconds: 500, growing: false }, { offer: { from: 200, seconds: 500, growing: false } }],
])('the list of a broadcast that %s', async (_, changes, shown) => {
  const { shop, reaches, asked } = await scripted({
    GET: [{ phase: 'done', result: listOf([50], { growing: true }) }],
  });
  openJob(shop, testVod(changes));
  const state = await reaches('done');
  expect(state).toMatchObject(shown);
  // toMatchObject overlooks additional properties, so a missing offer needs a check of its own.
  expect(state.offer !== undefined).toBe('offer' in shown);
  expect(asked).not.toContain('POST claim');
});

test('a list stays in view while the rest of its VOD is looked through, and keeps its captions', async () => {
  const old = listOf([50], { growing: true });
  const { shop, reaches, states } = await scripted({
    GET: [
      { phase: 'done', result: old },
      { phase: 'done', result: old },
      { phase: 'done', result: listOf([50, 150]) },
    ],
    'POST claim': [send([0])],
    'PUT parts/0': [{}],
    'POST captions': [{ phase: 'done', caption: 'Wow' }],
  });
  openJob(shop, testVod({ growing: true }));
  await reaches('done');
  const captions = shop.jobs.get(VOD.key)?.captions;
  // Emptied so that the check on all phases below sees only what the second search tells.
  states.length = 0;
  const first = findHighlights(shop, testVod({ seconds: 1400, growing: true }), null);
  expect(first).toMatchObject({ phase: 'done', covers: 200, more: { phase: 'waiting' } });
  await vi.waitFor(() => expect(states.at(-1)).toMatchObject({ highlights: [{}, {}] }));
  expect(states.every(({ phase }) => phase === 'done')).toBe(true);
  // It has to be the very same object: startJob hands the captions on, so those already written
  // aren't asked for again.
  expect(shop.jobs.get(VOD.key)?.captions).toBe(captions);
});

const listing = { listing: 'done', clips: 40, clipsPerHour: 12.345, free: true, ms: 1234, pages: 3 };

test("a list from viewers' clips is offered for free, listed once, and made when it is asked for", async () => {
  const { shop, reaches, asked, events } = await scripted({
    'GET allowance': [{ ...allowance, freeAt: 6 }],
    GET: [NONE],
    'POST list': [{ listing: 'listing', progress: 0.5 }, listing],
    'POST clips': [{ answer: 'saved', result: listOf([50], { finder: 'audience' }) }],
  });
  openJob(shop, VOD);
  // The phase alone wouldn't tell a free offer from another one, so the wait is for its way.
  await vi.waitFor(() => expect(shop.jobs.get(VOD.key)?.state).toMatchObject({ offer: { way: 'free' } }));
  findHighlights(shop, VOD, null);
  expect(await reaches('done')).toMatchObject({ finder: 'audience' });
  // Both requests belong to the opening, one answered 'listing' and one 'done'. The search that
  // follows uses what is known and asks for no listing.
  expect(asked.filter((name) => name === 'POST list')).toHaveLength(2);
  expect(events.filter(({ name }) => name === 'highlights_listed')).toMatchObject([
    { free: true, clipsPerHour: 12.35 },
  ]);
});

// The service calls neither listing free and no hours are left, so the number of clips decides:
// eight give a rough list without being asked for, seven leave only the offer.
test.each([
  [7, 'ready'],
  [8, 'done'],
] as const)('without hours, %d clips lead to "%s"', async (clips, phase) => {
  const { shop, reaches, phases } = await scripted({
    'GET allowance': [{ ...allowance, hoursLeft: 0, freeAt: 6 }],
    GET: [NONE],
    'POST list': [{ ...listing, free: false, clips }],
    'POST clips': [{ answer: 'rough', result: listOf([50]) }],
  });
  openJob(shop, VOD);
  expect(await reaches(phase)).toMatchObject(phase === 'done' ? { rough: true, finder: 'audience' } : { offer: {} });
  expect(phases()).toEqual(['checking', phase]);
});

test.each([
  ['too short', { seconds: 119 }, 'off'],
  ['just long enough', { seconds: 120 }, 'ready'],
  ['out of reach', { source: null }, 'off'],
  ["on a site without viewers' clips", { key: 'youtube:12345678901' as HighlightsKey }, 'ready'],
] as const)('a VOD that is %s', async (_, changes, phase) => {
  const { shop, reaches } = await startWorkshop();
  const vod = testVod(changes);
  openJob(shop, vod);
  // The last row has a key of its own, so the wait has to name it.
  await reaches(phase, vod.key);
});
