/*
 * Sends facecam and caption samples from a signed-in computer to a test service, and judges by
 * what arrives there. start() makes a real two-second video, opens a project with it and signs in;
 * the first test then reads the stored samples back, while the second counts requests and expects
 * none. The samplers use the real FFmpeg, so frames and sound are truly taken from the video.
 */
import { mkdtempSync, readdirSync, readFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Project } from '../../shared/project/document.ts';
import { sampleClip, sampleMedia, sampleProject } from '../../shared/project/samples.ts';
import { startComputer, testService } from '../sign-in/stand-in-user.ts';
import { runFfmpeg } from '../tools/ffmpeg.ts';

const folder = mkdtempSync(join(tmpdir(), 'samples-'));
const video = join(folder, 'clip.mp4');
/**
 * The clip begins 100 seconds into the stream; the time of a frame within the clip is added to
 * that.
 */
const source = { platform: 'twitch', url: 'https://www.twitch.tv/videos/1', at: 100 } as const;
const cam = { box: [0, 0, 0.2, 0.2] as [number, number, number, number], kind: 'boxed' as const };

beforeEach(() => {
  vi.stubEnv('STROVIA_TELEMETRY', 'on');
  // Long enough for a second choice to replace the first during the wait, and short enough for a
  // test.
  vi.stubEnv('STROVIA_FRAME_DELAY_MS', '100');
});

function projectOf(id: string, given: Partial<Project['media'][number]['source']> = {}): Project {
  return sampleProject({
    id,
    media: [sampleMedia({ path: video, duration: 2, source: { ...source, ...given } })],
    video: [sampleClip({ duration: 2 })],
    captionsModel: 'small.en',
    captionWords: [{ text: 'helo', start: 0, end: 1 }],
    captions: [{ id: 'a', start: 0, duration: 1, text: 'hello' }],
  });
}

/** A signed-in computer with a video of a stream in its Editor, and what it has sent. */
async function start() {
  const made = await runFfmpeg([
    ...['-v', 'error', '-y', '-f', 'lavfi', '-i', 'testsrc=s=640x360:d=2', '-f', 'lavfi', '-i', 'sine=d=2'],
    ...['-shortest', '-pix_fmt', 'yuv420p', video],
  ]);
  expect(made.code).toBe(0);
  const serviceFolder = mkdtempSync(join(tmpdir(), 'service-'));
  const service = await testService(serviceFolder);
  const computer = await startComputer(service);
  const { saveOpenProject } = await import('../projects/project-store.ts');
  await saveOpenProject(projectOf('open'));
  await computer.signInAs('ana');
  const samples = () => {
    const accounts = join(serviceFolder, 'accounts');
    // The service keeps a meta.json for each sample somewhere below its accounts, so the whole
    // tree is searched.
    const kept = readdirSync(accounts, { recursive: true }).map(String);
    return kept
      .filter((file) => file.endsWith('meta.json'))
      .toSorted()
      .map((file) => JSON.parse(readFileSync(join(accounts, file), 'utf8')));
  };
  const { queueFacecamSample } = await import('./facecam-samples.ts');
  const { sendCaptionSample } = await import('./caption-samples.ts');
  const { changeSettings } = await import('../core/settings.ts');
  const choose = (times: number[], own?: Promise<(typeof cam)[] | null>) =>
    queueFacecamSample({ streamerId: 's', mediaPath: video, times, cams: [cam], found: [cam] }, own);
  return { service, computer, samples, choose, sendCaptionSample, changeSettings };
}

test('a corrected caption and the last of several choices of a cam leave one sample each', async () => {
  const { samples, choose, sendCaptionSample } = await start();
  // Both wait at once, and the second replaces the first as the newest for this video. Its middle
  // time is 1, so the frame is reported at 100 + 1 = 101.
  await Promise.all([choose([0.2]), choose([0.5, 1, 1.5])]);
  // The video is already marked as sent, so this choice ends before its wait.
  await choose([0.5]);
  await sendCaptionSample(projectOf('p'));
  await sendCaptionSample(projectOf('p'));
  // The page isn't on the platform's own site, which the sample's schema refuses by throwing; the
  // catch lets the test go on to count what was kept.
  await sendCaptionSample(projectOf('elsewhere', { url: 'https://example.com/videos/1' })).catch(() => {});
  expect(samples()).toMatchObject([
    { source: { ...source, at: 101 }, width: 640, height: 360, labels: { found: [cam], chosen: [cam] } },
    { source, duration: 2, heard: [{ text: 'helo' }], final: [{ text: 'hello' }] },
  ]);
});

test('nothing leaves the computer once it is switched off, without an account, or in the name of another', async () => {
  const { service, computer, choose, sendCaptionSample, changeSettings } = await start();
  // Counts requests as they reach the service, so even a sample that it would turn down shows up.
  let asked = 0;
  for (const path of ['POST /v1/frames', 'POST /v1/captions']) {
    service.script[path] = () => {
      asked += 1;
      return undefined;
    };
  }
  /** A choice that is still waiting for its turn when something else happens. */
  const chooseBefore = (happens: () => Promise<unknown>) =>
    choose(
      [1],
      Promise.resolve()
        .then(happens)
        .then(() => [cam]),
    );
  // The choice passes its first checks synchronously, before the promise's callback changes the
  // setting. What must stop it is the second look at permission and session, after the wait.
  await chooseBefore(() => changeSettings({ analytics: false }));
  await sendCaptionSample(projectOf('p'));
  // Switched on again, so that the change of account is the one thing left to hold back the next
  // choice.
  await changeSettings({ analytics: true });
  // The choice holds ana's token, which no longer equals the session's once ben has signed in.
  await chooseBefore(() => computer.signInAs('ben'));
  // Null means that the video's own cams couldn't be told, so there is nothing to label the frame
  // with, though ben is signed in.
  await choose([1], Promise.resolve(null));
  await computer.ask.signOut(computer.window);
  // Without a session there is no token, and both samplers return at their first check.
  await choose([1]);
  await sendCaptionSample(projectOf('q'));
  expect(asked).toBe(0);
});
