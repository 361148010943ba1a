import { join } from 'node:path';
import { expect, test } from 'vitest';
import { makeVideo } from './made-media.ts';
import { freshUserData, startStrovia } from './strovia.ts';

const signedIn = { env: { STROVIA_SIGN_IN: 'ana' } };

test('a video becomes the open project, and plays and seeks while many others wait', async () => {
  const footage = join(await freshUserData(), 'My game.mp4');
  // Noise makes it too large for a player to keep whole.
  await makeVideo(footage, 'testsrc2=s=640x360:r=30:d=12,noise=alls=60:allf=t', { seconds: 12, tone: 400 });
  const { page } = await startStrovia(signedIn);
  const project = await page.evaluate(async (path) => {
    await strovia.newProject([path]);
    return strovia.getProject();
  }, footage);
  expect(project).toMatchObject({
    name: 'My game',
    media: [{ kind: 'video', duration: expect.closeTo(12, 0), waveform: expect.any(Array) }],
    video: [{ start: 0, duration: expect.closeTo(12, 0) }],
    fitTimeline: true,
  });

  const played = await page.evaluate(async (id) => {
    const load = async () => {
      const video = Object.assign(document.createElement('video'), { src: `/media/file/${id}`, preload: 'auto' });
      document.body.append(video);
      await new Promise((resolve, reject) => {
        video.oncanplay = resolve;
        video.onerror = () => reject(new Error(video.error?.message));
      });
      return video;
    };
    for (let waiting = 0; waiting < 8; waiting += 1) await load();
    const video = await load();
    video.currentTime = video.duration - 0.1;
    await new Promise((resolve) => {
      video.onseeked = resolve;
    });
    const thumbnail = await fetch(`/media/thumb/${id}`);
    return { left: video.duration - video.currentTime, thumbnail: thumbnail.headers.get('content-type') };
  }, project.media[0]?.id);
  expect(played).toEqual({ left: expect.closeTo(0.1, 2), thumbnail: 'image/jpeg' });
});
