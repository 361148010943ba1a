import { execFile } from 'node:child_process';
import { chmod, copyFile, readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { expect, onTestFinished, test } from 'vitest';
import { startStandInDownloads } from '../src/main/tools/stand-in-downloads.ts';
import type { ClipRecord } from '../src/shared/clips/clips-document.ts';
import { HEARING, makeSpokenVideo, placeModels } from './hearing/spoken.ts';
import { ffmpeg } from './made-media.ts';
import { freshUserData, type Strovia, startStrovia } from './strovia.ts';

const run = promisify(execFile);
const env = { STROVIA_SIGN_IN: 'ana', STROVIA_WHISPER: HEARING };

/** Opens a video or clip and asks for its captions; "welcome 0.1 back 0.6" with each word's start. */
const hear = ({ page }: Strovia, open: { path?: string; clip?: string }, fromVideo = true) =>
  page.evaluate(
    async ({ open, fromVideo }) => {
      // Collected inside the page, since a callback cannot cross evaluate. An empty list in the
      // result means that no progress was reported at all, which is how an answer from earlier
      // work is told from a new hearing.
      const percents: number[] = [];
      const unsubscribe = strovia.onCaptionProgress(({ percent }) => percents.push(percent));
      const project = open.clip ? await strovia.openClip(open.clip) : await strovia.newProject([open.path ?? '']);
      if (!project || project === 'unreadable') throw new Error('No project');
      const answer = await strovia.autoCaptions(project, { fromVideo });
      unsubscribe();
      // The joined text replaces the list of words in the returned answer. A failed answer gets
      // empty text but keeps its reason and failure for the caller to compare.
      const words = answer.ok ? answer.words.map(({ text, start }) => `${text} ${start.toFixed(1)}`).join(' ') : '';
      return { ...answer, words, percents };
    },
    { open, fromVideo },
  );

/** Processes whose command line holds a text. */
async function processesWith(text: string): Promise<string[]> {
  // Folders of /proc with only digits in their names are processes. One may end between the
  // listing and the read, so a failed read counts as an empty command line instead of failing the
  // whole search.
  const pids = (await readdir('/proc')).filter((name) => /^\d+$/.test(name));
  const lines = pids.map((pid) => readFile(`/proc/${pid}/cmdline`, 'utf8').catch(() => ''));
  return (await Promise.all(lines)).filter((line) => line.includes(text));
}

test('a video is heard once, over a crash and speech that was skipped, and nothing goes on hearing after Strovia has quit', async () => {
  const userData = await freshUserData();
  const models = await placeModels(userData);
  const path = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'welcome back to the stream everyone');
  // Two failures wait for the first video, one a line: a crash, then an answer without words. The
  // hearing must get past both.
  await writeFile(join(models, 'mishaps'), 'crash\nnothing\n');
  const app = await startStrovia({ userData, env });
  const first = await hear(app, { path });
  expect(first.words).toMatch(/^welcome 0\.\d back 0\.\d to 0\.\d the 1\.\d stream 1\.\d everyone 1\.\d$/);
  // Compared with a sorted copy of itself, so percents may repeat but not fall, even where the
  // hearing starts again after a crash.
  expect(first.percents).toEqual(first.percents.toSorted((one, other) => one - other));
  expect(first.percents.at(-1)).toBe(100);
  expect(app.log()).toContain('trying again');

  const again = await hear(app, { path });
  expect([again.words, again.percents]).toEqual([first.words, []]);

  const requests = async () => (await readFile(join(models, 'requests'), 'utf8')).trim().split('\n').length;
  // Two requests met the mishaps and a third brought the words. Asking again for the same video
  // added none.
  expect(await requests()).toBe(3);
  const other = await makeSpokenVideo(join(userData, 'other.mp4'), 'today we play a new game');
  await app.page.evaluate(async (path) => {
    await strovia.updateSettings({ backgroundCaptions: true });
    await strovia.importMedia([path]);
  }, other);
  // Importing alone causes the fourth request, before anybody asks for captions. The count stays
  // at 4 when they are then asked for, so the work done in the background is used.
  await expect.poll(requests).toBe(4);
  expect((await hear(app, { path: other })).words).toMatch(/^today 0\.\d we 0\.\d play/);
  expect(await requests()).toBe(4);

  await writeFile(join(models, 'mishaps'), 'hang\n');
  const last = await makeSpokenVideo(join(userData, 'last.mp4'), 'i think this is the best one');
  // Stopping the program closes the page under this call, so its rejection is expected and
  // swallowed here.
  const hanging = hear(app, { path: last }).catch(() => {});
  // An emptied file shows that the hang has been taken up. Stopping earlier could quit before
  // there was a process to leave behind, and the last check would prove nothing.
  await expect.poll(() => readFile(join(models, 'mishaps'), 'utf8')).toBe('');
  expect(await processesWith(models)).not.toEqual([]);
  await app.stop();
  await hanging;
  await expect.poll(() => processesWith(models)).toEqual([]);
});

test('without a program that hears, captions fail at once and fetch nothing', async () => {
  const userData = await freshUserData();
  const path = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'hello');
  const downloads = await startStandInDownloads({});
  onTestFinished(downloads.stop);
  const missing = { STROVIA_WHISPER: join(userData, 'whisper-server'), STROVIA_MODELS_URL: downloads.address };
  const app = await startStrovia({ userData, env: { ...env, ...missing } });
  expect(await hear(app, { path })).toMatchObject({ ok: false, reason: 'failed', failure: 'not-installed' });
  expect(downloads.requests).toEqual([]);
});

test("a clip from YouTube takes the video's own captions, until YouTube refuses them", async () => {
  const userData = await freshUserData();
  await placeModels(userData);
  const spoken = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'welcome back');
  const clip = async (id: string, video: string): Promise<ClipRecord> => {
    const path = join(userData, `${id}.mp4`);
    await copyFile(spoken, path);
    return {
      ...{ id, captureId: id, path, streamerId: null, streamerName: 'Marlow', capturedAt: Date.now(), seconds: 2 },
      ...{ projectId: null, edited: false, renderedAt: null, removedAt: null, framed: false, note: null },
      source: { platform: 'youtube', url: `https://www.youtube.com/watch?v=${video}`, at: 100 },
    };
  };
  const clips = [
    await clip('written', 'subtitled_1'),
    await clip('known', 'a_known_one'),
    await clip('refused', 'another_one'),
    await clip('later', 'one_more_id'),
  ];
  await writeFile(join(userData, 'clips.json'), JSON.stringify({ version: 2, clips }));

  // Times count from the start of the whole video, while the clip begins at second 100. An event
  // at 100,500 ms therefore gives 0.5 in the clip, and a word 300 ms later gives 0.8.
  const track = (...segs: { utf8: string; tOffsetMs?: number }[]) =>
    Buffer.from(JSON.stringify({ events: [{ tStartMs: 100_500, dDurationMs: 1000, segs }] }));
  const youtube = await startStandInDownloads({
    '/track?kind=asr&lang=en&fmt=json3': track({ utf8: 'Welcome' }, { utf8: ' home!', tOffsetMs: 300 }),
    '/track?lang=en&fmt=json3': track({ utf8: 'ANA: Welcome (laughs) back!' }),
  });
  onTestFinished(youtube.stop);
  const info = (key: string, query: string) =>
    JSON.stringify({ language: 'en', requested_subtitles: { [key]: { url: `${youtube.address}/track?${query}` } } });
  const ytDlp = join(userData, 'yt-dlp');
  const lookups = join(userData, 'lookups');
  // The loop leaves the last argument in link, which is logged and then matched by its ending. Two
  // videos get the address of a track; the others get error 429 and a failing exit code.
  await writeFile(
    ytDlp,
    `#!/bin/sh
for link; do :; done
echo "$link" >> '${lookups}'
case "$link" in
*a_known_one) echo '${info('en-orig', 'kind=asr&lang=en')}';;
*subtitled_1) echo '${info('en', 'lang=en')}';;
*) echo 'ERROR: HTTP Error 429: Too Many Requests' >&2; exit 1;;
esac
`,
  );
  await chmod(ytDlp, 0o755);

  const app = await startStrovia({ userData, env: { ...env, STROVIA_YTDLP: ytDlp } });
  await app.page.evaluate(() => strovia.updateSettings({ transcriptionModel: 'tiny.en' }));
  expect(await hear(app, { clip: 'known' })).toMatchObject({ model: 'youtube', words: 'Welcome 0.5 home! 0.8' });
  // The speaker's name and the bracketed laughter are gone from the words. The track has one time
  // for the whole line, so the starts within it are only checked to lie in the first second.
  const written = await hear(app, { clip: 'written' });
  expect(written).toMatchObject({
    model: 'youtube-subtitles',
    words: expect.stringMatching(/^Welcome 0\.\d back! 0\.\d$/),
  });
  expect(youtube.requests).toHaveLength(2);
  // The small w tells heard words from YouTube's "Welcome". The first clip has captions there but
  // is asked for without them.
  for (const [clip, fromVideo] of [
    ['written', false],
    ['refused', true],
    ['later', true],
  ] as const) {
    expect((await hear(app, { clip }, fromVideo)).words).toMatch(/^welcome 0\.\d back/);
  }
  // The known, written and refused clips were looked up once each. After the refusal, the later
  // clip goes straight to hearing without another lookup.
  expect((await readFile(lookups, 'utf8')).trim().split('\n')).toHaveLength(3);
});

test('the speech detector of source builds finds where somebody speaks', async () => {
  const wav = join(await freshUserData(), 'sound.wav');
  // Two seconds of silence go before and after the sentence. The detector counts in hundredths of
  // a second, so speech should start near 200.
  const speech = "flite=text='this is a longer sentence':voice=rms,aresample=16000,adelay=2000,apad=pad_dur=2";
  await ffmpeg('-f', 'lavfi', '-i', speech, '-ac', '1', '-c:a', 'pcm_s16le', wav);
  const program = join(import.meta.dirname, '../resources/tools/whisper/whisper-vad-speech-segments');
  const { stdout } = await run(program, ['-f', wav, '-vm', 'unused', '-t', '2', '-np']);
  expect(stdout).toMatch(
    /^Detected 1 speech segments:\nSpeech segment 0: start = (19\d|20\d|21\d)\.00, end = 3\d\d\.00\n$/,
  );
});
