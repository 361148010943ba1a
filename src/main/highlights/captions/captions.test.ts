/*
 * Runs a job against a scripted service and checks the order of its captions, their restyling,
 * pictures on demand, stopping and going on, and asking again by hand. Each test opens a VOD whose
 * list is already done, lets the requests settle, and then looks at three things: the requests the
 * service received, the captions that were published and the usage events.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CaptionAnswer, FoundHighlight } from '../../../shared/highlights/service-answers.ts';
import { openJob } from '../running/open-job.ts';
import { stopHighlights } from '../running/stop-job.ts';
import { startWorkshop, testVod } from '../stand-in-workshop.ts';
import {
  askForCaption,
  restyleCaptions,
  restyleHere,
  setCaptionStyle,
  wantCaptions,
  wantedOrder,
} from './caption-wishes.ts';

afterEach(() => vi.unstubAllEnvs());

const VOD = testVod();
/**
 * Spans five seconds to each side: a time of 150 gives 145 to 155.
 */
const highlight = (time: number, score: number): FoundHighlight => ({
  time,
  score,
  level: 'likely',
  start: time - 5,
  end: time + 5,
});

interface Asked {
  readonly highlight: number;
  readonly style: string;
  readonly hashtags: boolean;
  readonly language?: string;
  readonly words?: unknown[];
  readonly hasPicture: boolean;
}

/** A VOD whose list is done; its captions are answered one after the other, the last answer for good. */
async function openDone(answers: (CaptionAnswer | 'picture_needed')[], finder?: 'audience') {
  const workshop = await startWorkshop();
  const { service, shop } = workshop;
  const asked: Asked[] = [];
  // The list is in order neither of time nor of score: place 0 is at 150, place 1 at 50 and place
  // 2 at 100.
  const result = {
    highlights: [highlight(150, 1), highlight(50, 3), highlight(100, 2)],
    seconds: 200,
    ...(finder && { finder }),
  };
  service.script[`GET /v1/highlights/${VOD.key}`] = () => Response.json({ phase: 'done', result });
  service.script[`POST /v1/highlights/${VOD.key}/captions`] = async (request) => {
    const form = await request.formData();
    asked.push({ ...JSON.parse(String(form.get('meta'))), hasPicture: form.has('picture') });
    // Answers are used up until one is left, which then serves every later request. With three
    // refusals and `done`, the first three requests are refused and the fourth and later ones
    // succeed.
    const answer = answers.length > 1 ? answers.shift() : answers[0];
    return answer === 'picture_needed' ? Response.json({ error: answer }, { status: 400 }) : Response.json(answer);
  };
  openJob(shop, VOD);
  const job = shop.jobs.get(VOD.key);
  if (!job) throw new Error('no job');
  const settled = () =>
    vi.waitFor(() => {
      // Without captions both sizes are undefined, which isn't 0, so this keeps polling until
      // captions exist and nothing is queued, asked or told.
      const { asking, queue, telling } = job.captions ?? {};
      if (asking?.size !== 0 || queue?.length !== 0 || telling) throw new Error('captions are still written');
      return job.captions?.list ?? [];
    });
  return { ...workshop, job, asked, settled };
}

const WRITTEN = { short: ['What a shot 😂 #Luna'], detailed: ['What a shot that was. 😂 #Luna'] };
const done = { phase: 'done', caption: 'What a shot 😂', written: WRITTEN } as const;

test('the best highlights get their captions first, and before them those that the page shows', async () => {
  const { job, settled } = await openDone([done]);
  await settled();
  // By falling score: 3, 2 and 1 belong to the times 50, 100 and 150.
  expect(wantedOrder(job)?.map(({ time }) => time)).toEqual([50, 100, 150]);
  // Place 0 is the highlight at 150, which moves to the front. Place 7 is beyond the list of three
  // and adds nothing to the order.
  wantCaptions(job, [0, 7]);
  expect(wantedOrder(job)?.map(({ time }) => time)).toEqual([150, 50, 100]);
});

test('another choice shows at once and is told to the service; another language has to be asked for', async () => {
  const { job, asked, settled, played, captions } = await openDone([done]);
  await settled();
  // The script pushes into this same array, so it is emptied in place; the counts below then cover
  // only what follows the first captions.
  asked.length = 0;
  played.choice = { style: 'detailed', emojis: false, hashtags: true };
  restyleHere(job);
  // No request was needed: the answer brought both lengths, and the shown text is the detailed one
  // without its emoji.
  expect(captions.at(-1)?.[0]).toEqual({
    status: 'done',
    texts: ['What a shot that was. #Luna'],
    choice: played.choice,
  });
  restyleCaptions(job);
  await settled();
  // One request for each caption, without a picture, since it only tells the choice.
  expect(asked).toHaveLength(3);
  expect(asked[0]).toMatchObject({ style: 'detailed', hashtags: true, hasPicture: false });

  played.choice = { ...played.choice, language: 'de' };
  restyleCaptions(job);
  // Read before anything is awaited, so all three requests are still open. The texts at hand can't
  // be turned into another language.
  expect(job.captions?.asking.size).toBe(3);
  await settled();
  expect(asked.slice(3)).toMatchObject([{ language: 'de' }, { language: 'de' }, { language: 'de' }]);
  setCaptionStyle(job, 1, 'short');
  // Only the length is set for this one highlight; leaving out emojis and keeping hashtags still
  // come from the general choice.
  expect(captions.at(-1)?.[1]).toMatchObject({ texts: ['What a shot #Luna'], style: 'short' });
});

test('a service that wants to see the highlight gets its picture, and the words of one that it never heard', async () => {
  const { asked, settled } = await openDone(['picture_needed', 'picture_needed', 'picture_needed', done], 'audience');
  expect((await settled()).map(({ status }) => status)).toEqual(['done', 'done', 'done']);
  const pictured = asked.filter(({ hasPicture }) => hasPicture);
  // Three requests run at once, so their order isn't fixed and the places are sorted before
  // comparing.
  expect(pictured.map((ask) => ask.highlight).sort()).toEqual([0, 1, 2]);
  expect(pictured[0]?.words).toEqual([]);
});

test('captions that were stopped go on when the VOD is opened again at once', async () => {
  const { job, shop, reaches, settled } = await openDone([done]);
  await reaches('done');
  // All three have to be under way, so that the stop meets running requests and not just a queue.
  await vi.waitFor(() => expect(job.captions?.asking.size).toBe(3));
  // Not awaited: the VOD is opened again while the stop may still be going on.
  void stopHighlights(shop, VOD.key);
  openJob(shop, VOD);
  expect((await settled()).map(({ status }) => status)).toEqual(['done', 'done', 'done']);
});

test('a caption that failed is asked for again by hand', async () => {
  const { job, asked, settled, events } = await openDone([{ phase: 'unavailable' }]);
  await settled();
  // An `unavailable` answer is reported as `off`, once for each of the three highlights.
  expect(events.map((event) => 'result' in event && event.result)).toEqual(['off', 'off', 'off']);
  const { captions } = job;
  if (!captions) throw new Error('no captions');
  captions.list[0] = { status: 'failed' };
  const before = asked.length;
  askForCaption(job, 0, false);
  expect(asked).toHaveLength(before);
  askForCaption(job, 0, true);
  await settled();
  // The event counts places from 1, so place 0 is reported as 1.
  expect(events.at(-1)).toMatchObject({ retry: true, asked: 'hand', place: 1 });
});
