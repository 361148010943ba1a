import { readdir } from 'node:fs/promises';
import { afterEach, expect, test, vi } from 'vitest';
import type { HighlightsKey } from '../../../shared/links/vod-ids.ts';
import { startWorkshop, testVod } from '../stand-in-workshop.ts';
import { findHighlights, openJob } from './open-job.ts';
import { endForSignOut, stopAllJobs, stopHighlights } from './stop-job.ts';

afterEach(() => vi.unstubAllEnvs());

const KEY = testVod().key;

/** A promise that tests settle. */
function gate() {
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    // The executor runs at once, so `open` is already the resolver when gate returns.
    open = resolve;
  });
  return { open, opened };
}

/**
 * Hangs until the abort and then rejects with its reason. The signal must not be aborted yet,
 * since the event doesn't fire a second time.
 */
const untilAborted = (signal: AbortSignal) =>
  new Promise<void>((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));

test('a VOD is offered, prepared, and shows its loud places with their captions', async () => {
  const { shop, phases, reaches, states, folder, heard, events } = await startWorkshop();
  expect(openJob(shop, testVod())).toEqual({ phase: 'waiting', progress: 0, hours: null });
  const { offer, hours } = await reaches('ready');
  expect([offer, hours]).toMatchObject([{ from: 0, seconds: 200, growing: false }, { unlimited: true }]);
  expect(findHighlights(shop, testVod(), null)).toMatchObject({ phase: 'waiting' });
  const list = await reaches('done');
  expect(list.highlights.map(({ time }) => Math.round(time / 20))).toEqual([2, 5, 8]);
  expect(list.waited).toMatchObject({ ready: 3, of: 3 });
  // 'waiting' is missing here because the first state of a job is only returned to its caller and
  // never told.
  expect(phases()).toEqual(['ready', 'processing', 'finding', 'processing', 'done']);
  expect(heard).toEqual(['200 s']);
  const waits = states.flatMap((state) => ('captions' in state && state.captions ? [state.captions.ready] : []));
  expect(waits).toEqual([0, 1, 2]);
  const [caption] = shop.jobs.get(KEY)?.captions?.list ?? [];
  expect(caption).toMatchObject({ status: 'done', texts: [expect.stringMatching(/^Word\d+/)] });
  expect(events).toHaveLength(3);
  // 'done' is told before runJob removes the folder, so the end of the run has to be awaited
  // first.
  await shop.jobs.get(KEY)?.running;
  expect((await readdir(folder)).filter((name) => name.startsWith('highlights-'))).toEqual([]);
});

test('a stopped VOD stays stopped until it is asked for, and hears again only the piece that was cut off', async () => {
  const { shop, reaches, heard, played, states, stopped } = await startWorkshop();
  const vod = testVod({
    seconds: 1300,
    source: { kind: 'hls', url: 'https://example.com/?seconds=1300', height: 480 },
  });
  // Only the second piece hangs. When it is heard again `heard` has three entries, so that call
  // goes through.
  played.hearing = async (signal) => (heard.length === 2 ? untilAborted(signal) : undefined);
  findHighlights(shop, vod, null);
  await vi.waitFor(() => expect(heard).toHaveLength(2));
  expect(await stopHighlights(shop, KEY)).toMatchObject({ phase: 'stopped' });
  const told = states.length;
  expect(openJob(shop, vod)).toMatchObject({ phase: 'stopped' });
  // Opening it asks the service too, whose answer comes before this one.
  await shop.api.state(KEY, new AbortController().signal);
  // The service had no finished list to report, so the question asked behind the held job started
  // nothing.
  expect(heard).toHaveLength(2);
  expect(states).toHaveLength(told);
  expect(stopped.has(KEY)).toBe(true);
  // Resuming tells the state from before the stop again, which was 'processing'.
  expect(findHighlights(shop, vod, null)).toMatchObject({ phase: 'processing' });
  await reaches('done');
  expect(heard).toEqual(['615 s', '630 s', '630 s', '115 s']);
  expect(stopped.has(KEY)).toBe(false);
});

test('after a restart only the hours that are missing are heard', async () => {
  const { shop, reaches, heard, played } = await startWorkshop();
  const source = { kind: 'hls', url: 'https://example.com/?seconds=3700', height: 480 } as const;
  const vod = testVod({ seconds: 3700, source });
  played.hearing = async (signal) => (heard.length === 7 ? untilAborted(signal) : undefined);
  findHighlights(shop, vod, null);
  await vi.waitFor(() => expect(heard).toHaveLength(7));
  // The old run is over after this, so it can't add to `heard` any more. The key isn't marked as
  // stopped either, which lets openJob go on without being asked.
  await stopAllJobs(shop);
  shop.jobs.clear();
  openJob(shop, vod);
  expect((await reaches('done')).highlights.length).toBeGreaterThan(12);
  // The seventh piece was cut off and is heard once more; the six before it are not.
  expect(heard.slice(6)).toEqual(['115 s', '115 s']);
});

test('the list of a broadcast that ended right after it was made is whole', async () => {
  const { shop, reaches } = await startWorkshop();
  findHighlights(shop, testVod({ growing: true }), null);
  expect(await reaches('done')).toHaveProperty('covers', 200);
  // The length is the same 200 s, but the VOD no longer grows. The list now reaches its end, and
  // `covers` goes away.
  openJob(shop, testVod());
  await vi.waitFor(() => expect(shop.jobs.get(KEY)?.state).not.toHaveProperty('covers'));
});

test('a search that ended before the VOD does is offered to go on there', async () => {
  const { shop, reaches } = await startWorkshop();
  const source = { kind: 'hls', url: 'https://example.com/?seconds=700', height: 480 } as const;
  const vod = testVod({ seconds: 700, source });
  findHighlights(shop, vod, 130);
  expect(await reaches('done')).toMatchObject({ highlights: [{}, {}], offer: { from: 130, seconds: 700 } });
  findHighlights(shop, vod, null);
  // The phase was 'done' before as well, so the number of highlights has to tell that the second
  // search is over.
  await vi.waitFor(() => expect(shop.jobs.get(KEY)?.state).toMatchObject({ highlights: { length: 12 } }));
});

test('one VOD at a time is prepared; whoever is stopped makes way for good', async () => {
  const { shop, reaches, played, phases } = await startWorkshop();
  const other = testVod({ key: 'twitch:2' as HighlightsKey });
  const first = gate();
  played.hearing = () => first.opened;
  findHighlights(shop, testVod(), null);
  await reaches('processing');
  findHighlights(shop, other, null);
  const job = shop.jobs.get(KEY) ?? expect.fail('The first one is gone');
  // stopHighlights ends a job only if others wait for its turn, and holds it otherwise. Stopping
  // before this is true would test the wrong branch.
  await vi.waitFor(() => expect(shop.turn.keepsOthersWaiting(job)).toBe(true));
  expect(shop.jobs.get(other.key)?.state).toMatchObject({ phase: 'waiting', progress: 0 });
  // Nobody holds a turn that others wait for.
  const stopping = stopHighlights(shop, KEY);
  // This hearing ignores its signal, and stopHighlights waits for the run to end. Awaiting
  // `stopping` before the gate opens would hang forever.
  first.open();
  expect(await stopping).toMatchObject({ phase: 'stopped' });
  await reaches('done', other.key);
  expect(phases(KEY).at(-1)).toBe('stopped');
});

test('a held VOD loses its place as soon as another one waits', async () => {
  const { shop, reaches, played } = await startWorkshop();
  const other = testVod({ key: 'twitch:2' as HighlightsKey });
  let isFirst = true;
  played.hearing = async (signal) => {
    // The flag is read and cleared before the wait, so only the first call hangs and the other VOD
    // gets through.
    const waits = isFirst;
    isFirst = false;
    if (waits) await untilAborted(signal);
  };
  findHighlights(shop, testVod(), null);
  await vi.waitFor(() => expect(isFirst).toBe(false));
  // Nobody else waits yet, so the job is held and keeps its place for now.
  await stopHighlights(shop, KEY);
  expect(shop.jobs.get(KEY)?.hold).not.toBeNull();
  findHighlights(shop, other, null);
  await reaches('done', other.key);
  expect(shop.jobs.get(KEY)).toMatchObject({ hold: null, ended: 'stopped', state: { phase: 'stopped' } });
});

test('after a sign-out nothing works on and nothing is asked', async () => {
  const { shop, reaches, played, states, service } = await startWorkshop();
  const { token, hearing } = played;
  played.hearing = untilAborted;
  findHighlights(shop, testVod(), null);
  await reaches('processing');
  const asked = vi.fn();
  // These are scripted only once the job is at work, because its own earlier questions to the
  // service would count too.
  service.script[`POST /v1/highlights/${KEY}/failed`] = asked;
  service.script[`GET /v1/highlights/${KEY}`] = asked;
  played.token = null;
  await endForSignOut(shop);
  // The jobs are cleared from the shop first, so endForSignOut tells this last state itself.
  expect(states.at(-1)).toEqual({ phase: 'off' });
  // The next one to sign in has highlights long after that.
  Object.assign(played, { token, hearing });
  const other = testVod({ key: 'twitch:2' as HighlightsKey });
  findHighlights(shop, other, null);
  // A whole second job leaves time for a late request of the first one to show up.
  await reaches('done', other.key);
  expect(asked).not.toHaveBeenCalled();
});
