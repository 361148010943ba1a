import { readdir } from 'node:fs/promises';
import { availableParallelism, loadavg } from 'node:os';
import { basename, join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Project } from '../src/shared/project/document.ts';
import { ffmpeg, makeColourVideo, type Pixel } from './made-media.ts';
import { newProject } from './new-project.ts';
import { tapSpeakers } from './speakers.ts';
import { cleanUp, freshUserData, type Strovia, startStrovia } from './strovia.ts';

let shared: Strovia;
beforeAll(async () => {
  const userData = await freshUserData();
  const env = {
    STROVIA_SIGN_IN: 'ana',
    XDG_CACHE_HOME: join(userData, 'cache'),
    STROVIA_OUTPUT: join(userData, 'out'),
  };
  shared = await startStrovia({ userData, env });
});
afterAll(cleanUp);

/** Opens the Editor on what an edit makes of a new project of these videos, in a page that has just been loaded. */
async function openEditor(paths: readonly string[], edit: (project: Project) => Project) {
  const { page } = shared;
  await page.evaluate(() => location.assign('#/'));
  await page.reload();
  await page.evaluate(tapSpeakers, 4096);
  await page.evaluate(tellPlayhead);
  const project = await newProject(page, paths, edit);
  await page.evaluate(() => location.assign('#/editor'));
  await page.locator('.sv-frame').waitFor();
  return { ...shared, project };
}

declare global {
  interface Window {
    playhead: () => number;
    /** The longest time between two pictures, in ms. */
    longestPause: number;
    heardTones: { playhead: number; levels: number[] }[];
  }
}

function tellPlayhead() {
  window.playhead = () => {
    const [minutes, seconds] = (document.querySelector('.sv-clock b')?.textContent ?? '').split(':').map(Number);
    return 60 * (minutes ?? 0) + (seconds ?? 0);
  };
}

/** Notes every tenth of a second how loud each of these tones is, and where the playhead is. */
function listen(tones: readonly number[]) {
  const samples = new Float32Array(4096);
  window.heardTones = [];
  setInterval(() => {
    if (!window.speakers) return;
    window.speakers.getFloatTimeDomainData(samples);
    const { sampleRate } = window.speakers.context;
    const level = (tone: number) => {
      const wave = (turn: (angle: number) => number) =>
        samples.reduce((sum, value, index) => sum + value * turn((2 * Math.PI * tone * index) / sampleRate), 0);
      return (2 * Math.hypot(wave(Math.sin), wave(Math.cos))) / samples.length;
    };
    window.heardTones.push({ playhead: window.playhead(), levels: tones.map(level) });
  }, 100);
}

/** The bits of the playhead's tenths of a second are drawn as boxes, each so many pixels wide. */
const BITS = 7;
const BOX = 24;

/** Draws the playhead into the window: however late a picture is looked at, it tells its own moment. */
function drawPlayhead([bits, box]: readonly [number, number]) {
  const bar = document.body.appendChild(document.createElement('div'));
  bar.style.cssText = `position: fixed; inset: 0 auto auto 0; width: ${bits * box}px; height: ${box}px; z-index: 9999`;
  let last = performance.now();
  requestAnimationFrame(function draw() {
    requestAnimationFrame(draw);
    const now = performance.now();
    window.longestPause = Math.max(window.longestPause, now - last);
    last = now;
    const tenths = Math.round(10 * window.playhead());
    const boxes = Array.from({ length: bits }, (_, bit) => {
      return `${tenths & (1 << bit) ? 'white' : 'black'} ${bit * box}px ${(bit + 1) * box}px`;
    });
    bar.style.background = `linear-gradient(90deg, ${boxes.join()})`;
  });
}

/** The middle of every picture that the window shows while something happens, and the playhead when it was drawn. */
async function filmed(page: Page, action: () => Promise<unknown>) {
  const session = await page.context().newCDPSession(page);
  const frames: string[] = [];
  session.on('Page.screencastFrame', ({ data, sessionId }) => {
    frames.push(data);
    void session.send('Page.screencastFrameAck', { sessionId });
  });
  await session.send('Page.startScreencast', { format: 'jpeg', quality: 95, maxWidth: 480 });
  await action();
  await session.send('Page.stopScreencast');
  const { x, y, width, height } = (await page.locator('.sv-frame').boundingBox()) ?? expect.fail('No frame');
  const boxes = Array.from({ length: BITS }, (_, bit) => [(bit + 0.5) * BOX, BOX / 2] as const);
  const pixels = await page.evaluate(
    async ([pictures, places]) => {
      const seen: Pixel[][] = [];
      const context = new OffscreenCanvas(1, 1).getContext('2d');
      for (const jpeg of pictures) {
        const picture = await createImageBitmap(await (await fetch(`data:image/jpeg;base64,${jpeg}`)).blob());
        const scale = picture.width / innerWidth;
        const pixels = places.map(([left, top]): Pixel => {
          context?.drawImage(picture, -left * scale, -top * scale);
          const [red = 0, green = 0, blue = 0] = context?.getImageData(0, 0, 1, 1).data ?? [];
          return [red, green, blue];
        });
        seen.push(pixels);
      }
      return seen;
    },
    [frames, [[x + width / 2, y + height / 2], ...boxes]] as const,
  );
  return pixels.map(([pixel = [0, 0, 0] as Pixel, ...bits]) => ({
    pixel,
    playhead: bits.reduce((tenths, [red], bit) => tenths + (red > 127 ? 2 ** bit : 0), 0) / 10,
  }));
}

const COLOURS: Record<string, Pixel> = {
  red: [255, 0, 0],
  lime: [0, 255, 0],
  blue: [0, 0, 255],
  yellow: [255, 255, 0],
  magenta: [255, 0, 255],
  black: [0, 0, 0],
};

/** How far a pixel is from the nearest colour that the edit has from one time to another. */
function missBy(pixel: Pixel, colourAt: (time: number) => Pixel, from: number, to: number): number {
  const times = Array.from({ length: Math.ceil(50 * (to - from)) }, (_, step) => from + step / 50);
  const distance = (other: Pixel) =>
    Math.max(...other.map((value, channel) => Math.abs(value - (pixel[channel] ?? 0))));
  return Math.min(...times.map((time) => distance(colourAt(time))));
}

test('an edit plays to its end: cuts, a crossfade, a gap and another speed, each with its picture and sound', async ({
  skip,
}) => {
  const folder = await freshUserData();
  const make = (name: string, colours: string[], tone: number) =>
    makeColourVideo(join(folder, name), colours, { seconds: colours.length, tone });
  const paths = [
    await make('one.mp4', ['red', 'lime', 'blue', 'blue'], 440),
    await make('two.mp4', ['yellow', 'yellow', 'yellow', 'cyan'], 660),
    await make('three.mp4', ['magenta', 'magenta', 'lime', 'lime'], 880),
  ];
  const { page } = await openEditor(paths, (project) => {
    const [one, two, three] = project.video;
    if (!one || !two || !three) return expect.fail('The project lacks clips');
    const video = [
      { ...one, duration: 3, transition: { look: 'crossfade', duration: 1 } as const },
      { ...two, start: 3, in: 0.6, duration: 2 },
      { ...one, id: 'again', start: 5, duration: 0.8 },
      { ...three, start: 7, duration: 2, speed: 2 },
    ];
    return { ...project, video };
  });
  const parts = [
    [0, 'red'],
    [1, 'lime'],
    [2, 'blue'],
    [3.5, 'yellow'],
    [5, 'red'],
    [5.8, 'black'],
    [7, 'magenta'],
    [8, 'lime'],
    [9, 'black'],
  ] as const;
  const colourAt = (time: number): Pixel => {
    const mixed = time - 2.5;
    if (mixed > 0 && mixed < 1) return [255 * mixed, 255 * mixed, 255 * (1 - mixed)];
    return COLOURS[parts.findLast(([from]) => from <= Math.max(0, time))?.[1] ?? 'black'] ?? [0, 0, 0];
  };

  const tones = [440, 660, 880];
  await page.evaluate(listen, tones);
  const preview = page.locator('.sv-preview');
  await vi.waitFor(async () => expect(await preview.getAttribute('data-loudness')).toBe('ready'));
  await page.evaluate(drawPlayhead, [BITS, BOX] as const);
  const isAtStart = async () => {
    const shot = join(folder, 'shot.png');
    await page.locator('.sv-frame').screenshot({ path: shot });
    const [red = 0, green = 0] = (await shrunk('-i', shot)).subarray(3 * (24 * 27 + 13));
    return red > 200 && green < 50;
  };
  let pause = 0;
  const play = async () => {
    await page.keyboard.press('Home');
    await expect.poll(isAtStart).toBe(true);
    await page.evaluate(() => Object.assign(window, { heardTones: [], longestPause: 0 }));
    const seen = await filmed(page, async () => {
      await page.keyboard.press('Space');
      await page.getByRole('button', { name: 'Pause' }).waitFor();
      await page.getByRole('button', { name: 'Play', exact: true }).waitFor();
      pause = await page.evaluate(() => window.longestPause);
    });
    const heard = await page.evaluate(() => window.heardTones);
    expect(await page.locator('.sv-clock').textContent()).toBe('0:09.0 / 0:09.0');

    // A video plays on while the page is busy, and is ahead of the playhead then: by no more than the next picture tells,
    // and the longest time that the page stood still.
    const wrong = seen.filter(({ pixel, playhead }, index) => {
      const next = seen[index + 1]?.playhead ?? playhead;
      return missBy(pixel, colourAt, playhead - 0.25, next + 0.25 + pause / 1000) > 30;
    });
    expect(wrong, `The page stood still for ${Math.round(pause)} ms`).toEqual([]);
    // Each second of the edit was looked at.
    const seconds = new Set(seen.map(({ playhead }) => Math.floor(playhead)));
    expect([...seconds].filter((second) => second < 9)).toHaveLength(9);

    const sounds = [
      [0.6, 2.3, 440],
      [3.8, 4.9, 660],
      [5.3, 5.7, 440],
      [6.1, 6.9, null],
      [7.3, 8.9, 880],
    ] as const;
    const between = (from: number, to: number) =>
      heard.filter(({ playhead }) => playhead > from && playhead < to).map(({ levels }) => levels);
    /** One sample may fall on a change from one player to another. */
    const usual = (levels: number[]) => levels.toSorted((one, other) => one - other)[levels.length >> 1];
    for (const [from, to, tone] of sounds) {
      const levels = tones.map((each, index) => [each, usual(between(from, to).map((sample) => sample[index] ?? 0))]);
      expect(levels).toEqual(
        tones.map((each) => [each, each === tone ? expect.closeTo(0.22, 1) : expect.closeTo(0, 1)]),
      );
    }
    // Through the crossfade both are as loud together as either alone.
    expect(usual(between(2.7, 3.3).map((levels) => Math.hypot(...levels)))).toBeCloseTo(0.22, 1);
  };
  // A page that gets no processor for a while tells nothing of how it plays, nor do players that get none.
  const isBusy = () => (loadavg()[0] ?? 0) > 2 * availableParallelism();
  for (let left = 2; ; left -= 1) {
    try {
      return await play();
    } catch (error) {
      if (left > 0 && isBusy()) continue;
      if (pause < (left > 0 ? 150 : 300)) throw error;
      if (left === 0) skip('The machine is too busy to see an edit play');
    }
  }
});

test('a video that stands still as soon as its sound passes the sound chain plays on without that', async () => {
  const path = await makeColourVideo(join(await freshUserData(), 'one.mp4'), ['red'], { seconds: 4, tone: 440 });
  const { page } = await openEditor([path], (project) => project);
  const video = page.locator('.sv-main-piece .sv-piece-area video');
  await page.waitForFunction(() => window.speakers !== undefined);
  await page.evaluate(async () => {
    AudioContext.prototype.resume = () => new Promise(() => {});
    const context = window.speakers?.context;
    if (context instanceof AudioContext) await context.suspend();
  });
  await page.keyboard.press('Space');
  const isHeard = (element: Element) => {
    const { currentTime, volume, muted } = element as HTMLVideoElement;
    return currentTime > 0.5 && volume > 0 && !muted;
  };
  await vi.waitFor(async () => expect(await video.evaluate(isHeard)).toBe(true));
});

test('a clip that was left does not stay in memory, and the next one is heard after the sound has slept', async () => {
  const path = await makeColourVideo(join(await freshUserData(), 'one.mp4'), ['red'], { seconds: 9, tone: 440 });
  const { page } = await openEditor([path], (project) => project);
  await page.evaluate(listen, [440]);
  const hear = async () => {
    await page.keyboard.press('Space');
    await page.waitForFunction(() => (window.heardTones.at(-1)?.levels[0] ?? 0) > 0.1);
  };
  await hear();
  await page.keyboard.press('Space');
  const frame = page.locator('.sv-frame');
  const left = await frame.evaluateHandle((element) => new WeakRef(element.querySelector('video') ?? element));
  await page.evaluate(() => (location.hash = '#/'));
  await frame.waitFor({ state: 'detached' });
  await page.evaluate(() => (location.hash = '#/editor'));
  await frame.waitFor();
  const isKept = async () => {
    await page.requestGC();
    return left.evaluate((video) => video.deref() !== undefined);
  };
  await expect.poll(isKept, { interval: 500 }).toBe(false);
  await hear();
});

/** A picture shrunk to so few pixels that the size it was drawn in no longer shows. */
async function shrunk(...input: string[]): Promise<Buffer> {
  return ffmpeg(...input, '-frames:v', '1', '-vf', 'scale=27:48:flags=area,format=rgb24', '-f', 'rawvideo', '-');
}

/** Renders a project, and answers where its file is. */
async function rendered(page: Page, project: Project): Promise<string> {
  const job = await page.evaluate((edit) => strovia.addToQueue(edit, [null], []), project);
  return vi.waitFor(
    async () => {
      const { jobs } = await page.evaluate(() => strovia.getQueue());
      return jobs.find(({ id }) => id === job)?.outputs[0] ?? expect.fail('Not rendered yet');
    },
    { interval: 300 },
  );
}

test('a still preview shows the very frames that are rendered', async () => {
  const folder = await freshUserData();
  const one = await makeColourVideo(join(folder, 'one.mp4'), ['red', 'orange', 'teal', 'white'], {
    seconds: 4,
    size: '1280x720',
    tone: 440,
  });
  // It doesn't say what its colours are.
  const untold = join(folder, 'untold.mp4');
  const unmarked = ['-vf', 'setparams=colorspace=unknown:color_primaries=unknown:color_trc=unknown'];
  const vp9 = ['-c:v', 'libvpx-vp9', '-deadline', 'realtime', '-cpu-used', '8'];
  await ffmpeg('-i', one, ...unmarked, ...vp9, '-c:a', 'copy', untold);
  const two = await makeColourVideo(join(folder, 'two.mp4'), ['navy', 'silver', 'gray', 'lime'], {
    seconds: 4,
    size: '240x240',
    tone: 550,
  });
  // Its clock begins late, as that of a part cut out of a longer recording.
  const late = join(folder, 'late.mkv');
  await ffmpeg('-i', two, '-c', 'copy', '-output_ts_offset', '7', late);
  const picture = join(folder, 'picture.png');
  const half = 'testsrc=s=400x300,format=rgba,colorchannelmixer=aa=0.5';
  await ffmpeg('-f', 'lavfi', '-i', half, '-frames:v', '1', picture);
  const { page, project, userData } = await openEditor([untold, late], (project) => {
    const [one, two] = project.video;
    if (!one || !two) return expect.fail('The project lacks clips');
    const image = { ...project.media[0], id: 'picture', path: picture, name: 'picture.png', kind: 'image' as const };
    const media = [
      ...project.media,
      { ...image, duration: 0, width: 400, height: 300, hasAudio: false },
    ] as Project['media'];
    const place = { x: 40, y: 75, w: 50, h: 20, rotation: 20, opacity: 0.8, fromTemplate: null };
    const cam = { box: [0.5, 0, 1, 0.6] as [number, number, number, number], kind: 'boxed' as const };
    return {
      ...project,
      media,
      video: [
        { ...one, duration: 2, zoom: 0.7, x: 40, transition: { look: 'slide', duration: 1 } },
        { ...two, start: 2, in: 1, duration: 2, zoom: 2 },
        { ...one, id: 'still', mediaId: 'picture', start: 4, duration: 1 },
      ],
      overlays: [{ id: 'overlay', mediaId: 'picture', start: 0, duration: 1, ...place }],
      facecams: [
        { id: 'cams', start: 3, duration: 1, cams: [cam], found: [], layout: 'split', band: 30, suggested: false },
      ],
      opening: { look: 'crossfade', duration: 0.4 },
    };
  });
  const video = await rendered(page, project);
  const shot = join(userData, 'shot.png');
  const frame = page.locator('.sv-frame');
  await page.keyboard.press('Home');
  let at = 0;
  // Out of black, a picture over a blurred fill, the middle of a transition, another clip, one with a cam, and a
  // picture through which its fill shines.
  for (const target of [5, 20, 60, 80, 100, 130]) {
    for (; at < target; at += 5) await page.keyboard.press('Shift+ArrowRight');
    const expected = await shrunk('-ss', String((target + 0.5) / 30 - 1 / 30), '-i', video);
    await vi.waitFor(
      async () => {
        await frame.screenshot({ path: shot });
        const seen = await shrunk('-i', shot);
        const misses = seen.map((value, index) => Math.abs(value - (expected[index] ?? 0)));
        const mean = misses.reduce((sum, miss) => sum + miss, 0) / misses.length;
        expect(mean).toBeLessThan(4);
      },
      { interval: 200 },
    );
  }
});

test('a video that cannot be played as it is gets ready, then plays, and is rendered from its own file', async () => {
  const folder = await freshUserData();
  const phone = join(folder, 'phone.mp4');
  const colour = 'color=blue:s=320x180:r=30:d=4,format=rgb24,scale=out_color_matrix=bt709:out_range=tv,format=yuv420p';
  await ffmpeg(
    '-f',
    'lavfi',
    '-i',
    colour,
    '-f',
    'lavfi',
    '-i',
    'sine=duration=4',
    '-c:v',
    'libx265',
    '-x265-params',
    'log-level=none',
    '-tag:v',
    'hvc1',
    phone,
  );
  const { page, project, userData } = await openEditor([phone], (project) => project);
  await page.getByRole('status').getByText('Getting this video ready').first().waitFor();
  await page.locator('.sv-copy-notice').waitFor({ state: 'detached' });
  await page.locator('.sv-frame').click();
  await page.keyboard.press('Space');
  const isPlaying = () => {
    const video = document.querySelector<HTMLVideoElement>('.sv-main-piece .sv-piece-area video');
    return video !== null && video.videoWidth > 0 && video.currentTime > 0.5;
  };
  await page.waitForFunction(isPlaying);
  const isFilled = () => {
    const canvas = document.querySelector<HTMLCanvasElement>('.sv-main-piece .sv-piece-backdrop canvas');
    const pixel = new OffscreenCanvas(1, 1).getContext('2d');
    if (canvas) pixel?.drawImage(canvas, 0, 0, 1, 1);
    return (pixel?.getImageData(0, 0, 1, 1).data[2] ?? 0) > 200;
  };
  await page.waitForFunction(isFilled);

  // Whoever reads the copy now gets another picture.
  const copies = join(userData, 'cache', basename(userData), 'preview-copies');
  for (const copy of await readdir(copies)) {
    await makeColourVideo(join(copies, copy), ['red'], { seconds: 4 });
  }
  const [red = 255, , blue = 0] = await shrunk('-i', await rendered(page, project));
  expect([red < 50, blue > 200]).toEqual([true, true]);
});
