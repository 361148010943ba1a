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
      const percents: number[] = [];
      const unsubscribe = strovia.onCaptionProgress(({ percent }) => percents.push(percent));
      const project = open.clip ? await strovia.openClip(open.clip) : await strovia.newProject([open.path ?? '']);
      if (!project || project === 'unreadable') throw new Error('No project');
      const answer = await strovia.autoCaptions(project, { fromVideo });
      unsubscribe();
      const words = answer.ok ? answer.words.map(({ text, start }) => `${text} ${start.toFixed(1)}`).join(' ') : '';
      return { ...answer, words, percents };
    },
    { open, fromVideo },
  );

/** Processes whose command line holds a text. */
async function processesWith(text: string): Promise<string[]> {
  const pids = (await readdir('/proc')).filter((name) => /^\d+$/.test(name));
  const lines = pids.map((pid) => readFile(`/proc/${pid}/cmdline`, 'utf8').catch(() => ''));
  return (await Promise.all(lines)).filter((line) => line.includes(text));
}

test('a video is heard once, over a crash, and nothing goes on hearing after Strovia has quit', async () => {
  const userData = await freshUserData();
  const models = await placeModels(userData);
  const path = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'welcome back to the stream everyone');
  await writeFile(join(models, 'mishaps'), 'crash\n');
  const strovia = await startStrovia({ userData, env });
  const first = await hear(strovia, { path });
  expect(first.words).toMatch(/^welcome 0\.\d back 0\.\d to 0\.\d the 1\.\d stream 1\.\d everyone 1\.\d$/);
  expect(first.percents).toEqual(first.percents.toSorted((one, other) => one - other));
  expect(first.percents.at(-1)).toBe(100);
  expect(strovia.log()).toContain('trying again');

  const again = await hear(strovia, { path });
  expect([again.words, again.percents]).toEqual([first.words, []]);

  await writeFile(join(models, 'mishaps'), 'hang\n');
  const other = await makeSpokenVideo(join(userData, 'other.mp4'), 'today we play a new game');
  const hanging = hear(strovia, { path: other }).catch(() => {});
  await expect.poll(() => readFile(join(models, 'mishaps'), 'utf8')).toBe('');
  expect(await processesWith(models)).not.toEqual([]);
  await strovia.stop();
  await hanging;
  await expect.poll(() => processesWith(models), { timeout: 1000 }).toEqual([]);
});

test('without a program that hears, captions fail at once and fetch nothing', async () => {
  const userData = await freshUserData();
  const path = await makeSpokenVideo(join(userData, 'spoken.mp4'), 'hello');
  const downloads = await startStandInDownloads({});
  onTestFinished(downloads.stop);
  const missing = { STROVIA_WHISPER: join(userData, 'whisper-server'), STROVIA_MODELS_URL: downloads.address };
  const strovia = await startStrovia({ userData, env: { ...env, ...missing } });
  expect(await hear(strovia, { path })).toMatchObject({ ok: false, reason: 'failed', failure: 'not-installed' });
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
    await clip('known', 'a_known_one'),
    await clip('refused', 'another_one'),
    await clip('later', 'one_more_id'),
  ];
  await writeFile(join(userData, 'clips.json'), JSON.stringify({ version: 2, clips }));

  const segs = [{ utf8: 'Welcome' }, { utf8: ' home!', tOffsetMs: 300 }];
  const track = JSON.stringify({ events: [{ tStartMs: 100_500, dDurationMs: 1000, segs }] });
  const youtube = await startStandInDownloads({ '/track?kind=asr&lang=en&fmt=json3': Buffer.from(track) });
  onTestFinished(youtube.stop);
  const url = `${youtube.address}/track?kind=asr&lang=en`;
  const info = JSON.stringify({ language: 'en', requested_subtitles: { 'en-orig': { url } } });
  const ytDlp = join(userData, 'yt-dlp');
  const lookups = join(userData, 'lookups');
  await writeFile(
    ytDlp,
    `#!/bin/sh\nfor link; do :; done\necho "$link" >> '${lookups}'
case "$link" in *a_known_one) echo '${info}';; *) echo 'ERROR: HTTP Error 429: Too Many Requests' >&2; exit 1;; esac\n`,
  );
  await chmod(ytDlp, 0o755);

  const strovia = await startStrovia({ userData, env: { ...env, STROVIA_YTDLP: ytDlp } });
  expect(await hear(strovia, { clip: 'known' })).toMatchObject({ model: 'youtube', words: 'Welcome 0.5 home! 0.8' });
  expect(youtube.requests).toHaveLength(1);
  expect((await hear(strovia, { clip: 'known' }, false)).words).toMatch(/^welcome 0\.\d back/);
  expect((await hear(strovia, { clip: 'refused' })).words).toMatch(/^welcome 0\.\d back/);
  expect((await hear(strovia, { clip: 'later' })).words).toMatch(/^welcome 0\.\d back/);
  expect((await readFile(lookups, 'utf8')).trim().split('\n')).toHaveLength(2);
});

test('the speech detector of source builds finds where somebody speaks', async () => {
  const wav = join(await freshUserData(), 'sound.wav');
  const speech = "flite=text='this is a longer sentence':voice=rms,aresample=16000,adelay=2000,apad=pad_dur=2";
  await ffmpeg('-f', 'lavfi', '-i', speech, '-ac', '1', '-c:a', 'pcm_s16le', wav);
  const program = join(import.meta.dirname, '../resources/tools/whisper/whisper-vad-speech-segments');
  const { stdout } = await run(program, ['-f', wav, '-vm', 'unused', '-t', '2', '-np']);
  expect(stdout).toMatch(
    /^Detected 1 speech segments:\nSpeech segment 0: start = (19\d|20\d|21\d)\.00, end = 3\d\d\.00\n$/,
  );
});
