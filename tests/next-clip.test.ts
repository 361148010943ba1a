/*
 * Checks how the Editor goes from one clip to the next, in a page whose calls to the application
 * are answered from a table. The order of calls is what counts: the open project is saved before
 * another is opened, and a render goes to the queue once. Where a fixed answer is not enough, a
 * test replaces functions of strovia inside the page, to note calls, refuse a clip or hold an
 * answer back until the test gives it.
 */
import { expect, test } from 'vitest';
import { emptyAccounts } from '../src/shared/accounts/accounts-document.ts';
import type { ClipRecord } from '../src/shared/clips/clips-document.ts';
import { sampleClip, sampleProject } from '../src/shared/project/samples.ts';
import { defaultSettings } from '../src/shared/settings/app-settings.ts';
import { openInterface } from './interface.ts';

const project = sampleProject({ name: 'The clutch', video: [sampleClip()] });
/**
 * A projectId ties a clip to a project; null stands for a clip that has none yet.
 */
const record = (id: string, projectId: string | null): ClipRecord => ({
  ...{ id, captureId: id, path: `/${id}.mp4`, streamerId: null, streamerName: 'Marlow', capturedAt: 1, seconds: 10 },
  ...{ projectId, edited: false, renderedAt: null, removedAt: null, framed: false, note: null, source: null },
});
/**
 * There is no answer for saveProject here, so saving fails unless a test adds one.
 */
const answers = {
  getProject: project,
  missingMedia: [],
  getAccounts: emptyAccounts(),
  getClips: { version: 2 as const, clips: [record('open', project.id), record('next', null)] },
  openClip: { ...project, id: 'next', name: 'The next one' },
};

test('a clip that cannot be saved is not left for the next one', async () => {
  const { page, asked } = await openInterface(answers, '#/editor');
  await page.getByRole('alert').getByText('Strovia keeps trying.').waitFor();
  // The Editor keeps trying, so the number of saves is not fixed; only a rise after the click
  // tells something.
  const saves = (await asked('saveProject')).length;
  await page.getByRole('button', { name: 'Next clip' }).click();
  await expect.poll(async () => (await asked('saveProject')).length).toBeGreaterThan(saves);
  // As long as the save fails, the next clip is not even asked for.
  expect(await asked('openClip')).toEqual([]);
});

test('a change that is made while the next clip opens does not bring the old one back', async () => {
  const { page } = await openInterface({ ...answers, saveProject: project }, '#/editor');
  await page.getByRole('button', { name: 'Next clip' }).waitFor();
  // This is not awaited here, since it ends only with the change of address that the click below
  // brings about.
  const asked = page.evaluate(() => {
    const { saveProject, openClip } = strovia;
    const asked: string[] = [];
    const saves: typeof saveProject = (changed) => {
      asked.push('save');
      return saveProject(changed);
    };
    const opens: typeof openClip = (id) => {
      // push returns the new length. The first open is entry 2, so a key is pressed while it runs;
      // the second is entry 5, so no key is pressed and the round can end.
      if (asked.push('open') < 3) dispatchEvent(new KeyboardEvent('keydown', { key: 's', code: 'KeyS' }));
      return openClip(id);
    };
    Object.assign(strovia, { saveProject: saves, openClip: opens });
    return new Promise<string[]>((done) => addEventListener('hashchange', () => done(asked)));
  });
  await page.getByRole('button', { name: 'Next clip' }).click();
  // The change during the first open leads to further saves and a second open; only then does the
  // address change.
  expect(await asked).toEqual(['save', 'open', 'save', 'save', 'open']);
});

test('a clip whose file is gone is passed over, and said so on the next one', async () => {
  const clips = ['open', 'gone', 'next'].map((id) => record(id, id === 'open' ? project.id : null));
  const getClips = { version: 2 as const, clips };
  const { page } = await openInterface({ ...answers, getClips, saveProject: project }, '#/editor');
  await page.getByRole('button', { name: 'Next clip' }).waitFor();
  await page.evaluate(() => {
    const { openClip } = strovia;
    // Only the clip in the middle gets this refusal; the others still go to the answer in the
    // table.
    Object.assign(strovia, { openClip: (id: string) => (id === 'gone' ? 'unreadable' : openClip(id)) });
  });
  await page.getByRole('button', { name: 'Next clip' }).click();
  await page.waitForURL(/clip=next/);
  await page.getByRole('status').getByText('Skipped Marlow.').waitFor();
});

test('after a render the Editor goes on with the next clip when the user wants that, and renders no clip twice', async () => {
  const getSettings = { ...defaultSettings('/videos', true, true), nextClipAfterRender: true };
  const addToQueue = '00000000-0000-4000-8000-000000000001';
  const { page, asked } = await openInterface(
    { ...answers, saveProject: project, getSettings, addToQueue },
    '#/editor',
  );
  await page.getByRole('button', { name: 'Next clip' }).waitFor();
  await page.evaluate(() => {
    // Both presses come in one go, with no pause in which the page could react to the first from
    // outside.
    for (const _ of 'ab') dispatchEvent(new KeyboardEvent('keydown', { key: 'e', code: 'KeyE', ctrlKey: true }));
  });
  await page.waitForURL(/clip=next/);
  // The second press neither opens another clip nor adds a second render.
  expect(await asked('openClip')).toEqual([['next']]);
  expect(await asked('addToQueue')).toHaveLength(1);
});

test('a render waits for the captions and facecams that its clip was about to get, and the next clip opens meanwhile', async () => {
  const getSettings = { ...defaultSettings('/videos', true, true), nextClipAfterRender: true };
  const addToQueue = '00000000-0000-4000-8000-000000000001';
  const getProject = { ...project, captionsOnOpen: true };
  // It starts on the queue, so that the functions can be replaced before the Editor opens the clip
  // and calls them.
  const { page, asked } = await openInterface(
    { ...answers, getProject, saveProject: project, getSettings, addToQueue, leaveCaptions: undefined },
    '#/queue',
  );
  await page.evaluate(() => {
    // Holds, by name, the function that settles each held-back call. Only the first call of a name
    // is kept, so a later one stays open for good.
    const waiting: Record<string, (answer: unknown) => void> = {};
    // The next clip asks for its own.
    const later = (name: string) => () => new Promise((answer) => (waiting[name] ??= answer));
    Object.assign(strovia, { autoCaptions: later('hear'), detectFacecams: later('search'), openClip: later('open') });
    // Later calls into the page can reach the held answers only through window.
    Object.assign(window, { waiting });
    location.hash = '#/editor?clip=open';
  });
  const answer = (given: Record<string, unknown>) =>
    page.evaluate((values) => {
      const { waiting } = window as unknown as { waiting: Record<string, (answer: unknown) => void> };
      for (const [name, value] of Object.entries(values)) waiting[name]?.(value);
    }, given);
  await page.locator('.top .sv-main:enabled').click();
  await page.getByRole('article').getByText('Starting…').waitFor();
  // The name appears here once the next clip is asked for, which must happen while captions and
  // facecams are still due.
  await page.waitForFunction(() => 'open' in (window as unknown as { waiting: object }).waiting);
  // The render must not be queued without them, and the captions must not be given up either.
  expect([await asked('leaveCaptions'), await asked('addToQueue')]).toEqual([[], []]);
  await page.getByRole('link', { name: 'Queue — 1 to edit, 0 rendering, 1 queued' }).waitFor();

  const cams = [{ box: [0.75, 0, 1, 0.3], kind: 'boxed', score: 2 }];
  const result = { stretches: [{ start: 0, end: 60, cams }], found: cams, fullframe: false, guess: null };
  await answer({
    hear: { ok: true, words: [{ text: 'hello', start: 1, end: 2 }], model: 'small.en', language: 'en' },
    search: { status: 'checked', result: { ...result, streamerId: null, remembered: null } },
  });
  await expect.poll(() => asked('addToQueue')).toHaveLength(1);
  // The first argument of the first call is the project as it is rendered. It has to carry both
  // answers, and the stretch from 0 to 60 comes out as a facecam with a duration of 10.
  expect((await asked('addToQueue'))[0]?.[0]).toMatchObject({
    id: project.id,
    captions: [{ start: 1, text: 'hello' }],
    facecams: [{ duration: 10 }],
  });
  // The answers make it no other clip: another press still means the same file.
  await page.keyboard.press('Control+e');
  await answer({ open: answers.openClip });
  await page.waitForURL(/clip=next/);
  // The press before the switch has added nothing.
  expect(await asked('addToQueue')).toHaveLength(1);
});
