import { copyFile, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import {
  colourName,
  drawnFrames,
  drawnNumbers,
  ffmpeg,
  makeColourVideo,
  makeNumberedVideo,
  makeVideo,
} from '../../../tests/made-media.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import {
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleText,
} from '../project/samples.ts';
import { DEFAULT_SETTINGS, type ProjectSettings } from '../project/settings.ts';
import { TRANSITION_LOOKS, type TransitionLook } from '../project/transition.ts';
import { planChunks } from './chunk-plan.ts';
import { outputFps } from './output.ts';
import type { PictureOptions } from './picture-graph.ts';
import { buildRender } from './render-graph.ts';
import { assCaptions } from './subtitles.ts';

let folder = '';
const file = (name: string) => join(folder, name);

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'strovia-pictures-'));
  const quarter = (place: string, colour: string) => `drawbox=${place}:w=160:h=90:c=${colour}:t=fill`;
  const quarters = [
    'color=red:s=320x180:r=30:d=0.2',
    quarter('x=160', 'lime'),
    quarter('y=90', 'blue'),
    quarter('x=160:y=90', 'yellow'),
  ].join();
  await Promise.all([
    makeNumberedVideo(file('numbers.mp4'), { seconds: 6 }),
    makeNumberedVideo(file('fast.mp4'), { seconds: 6, fps: 60 }),
    makeColourVideo(file('red.mp4'), ['red', 'blue'], { seconds: 4 }),
    makeVideo(file('quarters.mp4'), quarters, { seconds: 0.2 }),
    ffmpeg('-f', 'lavfi', '-i', 'color=lime@0.5:s=1080x200,format=rgba', '-frames:v', '1', file('drawn.png')),
    ffmpeg('-f', 'lavfi', '-i', 'testsrc2=s=400x200:r=10:d=0.5', file('moving.gif')),
  ]);
  await copyFile(file('drawn.png'), file('50%drawn.png'));
  // A live stream that changes its size after 1.2 seconds.
  const numbers = ['-copyts', '-i', file('numbers.mp4'), '-c:v', 'libx264', '-bf', '0'];
  await ffmpeg('-t', '1.2', ...numbers, file('start.ts'));
  await ffmpeg('-ss', '1.2', ...numbers, '-s', '640x360', file('rest.ts'));
  await writeFile(file('numbers.ts'), [await readFile(file('start.ts')), await readFile(file('rest.ts'))]);
});
afterAll(() => rm(folder, { recursive: true }));

const WHOLE = { first: 0, end: Number.POSITIVE_INFINITY, splits: [] as number[] };

function graphOf(project: Project, picture = WHOLE, options: PictureOptions = {}) {
  const graph = buildRender(project, options, { picture });
  if (!graph) throw new Error('There is nothing to draw');
  return graph;
}

/** The subtitle file of the captions that are not drawn. */
async function subtitles(project: Project, drawnIds: string[] = []) {
  const captions = { file: file("it's a [test], really.ass"), fontsDir: 'resources/fonts' };
  await writeFile(captions.file, assCaptions(project, new Set(drawnIds)));
  return captions;
}

const settings = (given: Partial<ProjectSettings>) => ({ ...DEFAULT_SETTINGS, ...given });
const video = (name: string, fps = 30) =>
  sampleMedia({ path: file(name), width: 320, height: 180, fps, hasAudio: false });

test.each(['numbers.mp4', 'numbers.ts'])('a cut edit of %s shows exactly its frames', async (name) => {
  const project = sampleProject({
    settings: settings({ aspect: '16:9' }),
    media: [video(name)],
    video: [
      sampleClip({ in: 1, duration: 0.51 }),
      sampleClip({ id: 'fast', start: 0.51, in: 3, duration: 0.5, speed: 2 }),
      sampleClip({ id: 'late', start: 1.1, in: 5.8, duration: 0.4 }),
    ],
  });
  const run = (from: number, count: number, step = 1) =>
    Array.from({ length: count }, (_, index) => from + index * step);
  // The last clip is longer than its file, whose last frame then stays; the gap before it is black.
  expect(await drawnNumbers(graphOf(project))).toEqual([
    ...run(30, 16),
    // This one begins between two frames, and nothing from beyond its end shows.
    ...run(92, 14, 2),
    119,
    ...[0, 0],
    ...run(174, 6),
    ...run(179, 6, 0),
  ]);
});

test('a split shows in no frame, and nothing from behind a cut does, on the main track and above it', async () => {
  const edges = [0, 0.37, 0.812, 0.83, 1.5];
  const halves = edges.slice(1).map((end, index) => {
    const start = edges[index] ?? 0;
    // It begins between two frames, and ends as soon as the next scene is seen, which is frame 75.
    return { id: `${index}`, start, in: 1.02 + start, duration: end - start };
  });
  const edit = sampleProject({ settings: settings({ aspect: '16:9' }), media: [video('numbers.mp4')] });
  const wanted = [...Array.from({ length: 44 }, (_, index) => 31 + index), 74];
  const clips = halves.map((half) => sampleClip(half));
  expect(await drawnNumbers(graphOf({ ...edit, video: clips }))).toEqual(wanted);
  const overlays = halves.map((half) => sampleOverlay({ ...half, w: 100, h: 100 }));
  expect(await drawnNumbers(graphOf({ ...edit, overlays }))).toEqual(wanted);
});

test('every transition plays in its window and touches nothing else', async () => {
  const looks = TRANSITION_LOOKS;
  const cut = (index: number): Clip => {
    const look = looks[index];
    const transition = look ? { transition: { look, duration: 4 / 30 } } : {};
    return sampleClip({ id: `${index}`, start: index / 5, in: index % 2 ? 3 : 1, duration: 1 / 5, ...transition });
  };
  const project = sampleProject({
    settings: settings({ aspect: '1:1', fill: 'color', fillColor: '#000000' }),
    media: [video('red.mp4')],
    video: Array.from({ length: looks.length + 1 }, (_, index) => ({ ...cut(index), zoom: 2 })),
  });
  const frames = await drawnFrames(graphOf(project), 2, 2);
  expect(frames).toHaveLength((looks.length + 1) * 6);

  const shown = looks.map((look, index) => {
    const at = (frame: number) => frames[(index + 1) * 6 + frame]?.map(colourName) ?? [];
    const [from, to] = index % 2 ? ['blue', 'red'] : ['red', 'blue'];
    expect([...at(-3), ...at(2)], look).toEqual([...Array(4).fill(from), ...Array(4).fill(to)]);
    // The frame at the cut, with the outgoing picture as "a" and the incoming one as "b".
    return [
      look,
      at(0)
        .map((colour) => (colour === from ? 'a' : colour === to ? 'b' : colour))
        .join(' '),
    ];
  });
  expect(Object.fromEntries(shown)).toEqual({
    crossfade: 'magenta magenta magenta magenta',
    black: 'black black black black',
    flash: 'white white white white',
    slide: 'a b a b',
    swipe: 'a b a b',
    zoom: 'b b b b',
    glitch: 'b b b b',
    shake: 'b b b b',
    blur: 'magenta magenta magenta magenta',
    cover: 'a a b b',
    pixelate: 'b b b b',
  });
});

test('chunks draw the same pictures as the whole render', async () => {
  const project = sampleProject({
    media: [
      video('fast.mp4', 59.94),
      sampleMedia({ id: 'gif', kind: 'image', format: 'gif', path: file('moving.gif'), width: 400, height: 200 }),
      sampleMedia({ id: 'png', kind: 'image', path: file('50%drawn.png'), width: 1080, height: 200 }),
    ],
    video: [
      sampleClip({ id: 'a', in: 1, duration: 0.61, transition: { look: 'slide', duration: 0.1 } }),
      sampleClip({ id: 'b', start: 0.61, in: 3, duration: 0.4, speed: 1.7, zoom: 1.4, x: 40 }),
      sampleClip({ id: 'gif', mediaId: 'gif', start: 1.1, duration: 0.3 }),
    ],
    facecams: [sampleFacecam({ start: 0.2, duration: 0.13 })],
    overlays: [
      sampleOverlay({ id: 'still', mediaId: 'png', start: 0.1, duration: 0.8, rotation: 10, opacity: 0.6 }),
      sampleOverlay({ id: 'moving', mediaId: 'gif', start: 0.8, duration: 0.2 }),
      sampleOverlay({ id: 'layer', in: 1.5, start: 0.72, duration: 0.3, y: 80 }),
    ],
    texts: [sampleText({ id: 'text', pop: true, start: 0.15, duration: 0.9 })],
    captions: [
      { id: 'caption', start: 0.35, duration: 0.5, text: 'Words' },
      { id: 'burnt', start: 0.55, duration: 0.6, text: 'More words' },
    ],
    ending: { look: 'black', duration: 0.1 },
  });
  const drawn = { path: file('50%drawn.png'), h: 10, below: 2 };
  const texts = { text: drawn, caption: drawn };
  const captions = await subtitles(project, ['caption']);
  const hashes = async (picture: typeof WHOLE) => {
    const { inputs, filters } = graphOf(project, picture, { texts, captions });
    const list = await ffmpeg(...inputs, '-filter_complex', filters.join(';'), '-map', '[vout]', '-f', 'framemd5', '-');
    return [...list.toString().matchAll(/^0,.*, (\w+)$/gm)].map(([, hash]) => hash);
  };
  const whole = await hashes(WHOLE);
  expect(whole).toHaveLength(84);
  const chunks = planChunks(project, texts, 250) ?? [];
  expect(chunks.length).toBeGreaterThan(3);
  const splits = chunks.slice(1).map(({ first }) => first / outputFps(project));
  const parts: (string | undefined)[] = [];
  for (const chunk of chunks) parts.push(...(await hashes({ ...chunk, splits })));
  expect(parts).toEqual(whole);
});

test('colours are the same at the end of a transition as after it, and stay pure as they come out of black', async () => {
  await makeColourVideo(file('teal.mp4'), ['#00bfbf'], { seconds: 1, size: '640x360' });
  const drawn = async (look: TransitionLook, place: 'opening' | 'join') => {
    const transition = { look, duration: 0.4 };
    const project = sampleProject({
      settings: settings({ aspect: '1:1', fill: 'color', fillColor: '#00bfbf' }),
      media: [video('teal.mp4')],
      video: [sampleClip({ duration: 0.5, transition }), sampleClip({ id: 'b', start: 0.5, duration: 0.5 })],
      ...(place === 'opening' && { opening: transition }),
    });
    return (await drawnFrames(graphOf(project), 2, 2)).map(([pixel]) => pixel ?? [0, 0, 0]);
  };
  for (const look of ['zoom', 'shake', 'cover', 'pixelate'] as const) {
    const pixel = (await drawn(look, 'join'))[20] ?? [0, 0, 0];
    const misses = [0, 0xbf, 0xbf].map((value, channel) => Math.abs(value - (pixel[channel] ?? 0)));
    expect(Math.max(...misses), look).toBeLessThan(12);
  }
  const fromBlack = await drawn('crossfade', 'opening');
  expect(Math.max(...fromBlack.map(([red = 0]) => red))).toBeLessThan(4);
});

test('a swipe hides fine stripes, and is soft where the pictures meet', async () => {
  const stripes = Array.from({ length: 9 }, (_, index) => `drawbox=x=${40 * index + 20}:w=20:c=blue:t=fill`);
  await makeVideo(file('fine.mp4'), ['color=red:s=360x360:r=30:d=1', ...stripes].join(), { seconds: 1 });
  const project = sampleProject({
    settings: settings({ aspect: '1:1' }),
    media: [sampleMedia({ path: file('fine.mp4'), width: 360, height: 360, fps: 30, hasAudio: false })],
    video: [
      sampleClip({ in: 0.2, duration: 0.3, transition: { look: 'swipe', duration: 0.2 } }),
      sampleClip({ id: 'b', start: 0.3, in: 0.4, duration: 0.3 }),
    ],
  });
  const red = (await drawnFrames(graphOf(project), 36, 1))[9]?.map(([value]) => value) ?? [];
  const beside = red.slice(6, 12);
  expect(Math.max(...beside) - Math.min(...beside)).toBeLessThan(8);
  expect(Math.min(...red.slice(12, 24))).toBeGreaterThan(0.7 * Math.max(...red));
});

test('pixelated, every block has a colour of its own', async () => {
  const stripes = Array.from({ length: 4 }, (_, index) => `drawbox=x=${80 * index + 40}:w=40:c=blue:t=fill`);
  const source = ['color=red:s=360x360:r=30:d=1', ...stripes].join();
  await makeVideo(file('stripes.mp4'), source, { seconds: 1 });
  const project = sampleProject({
    settings: settings({ aspect: '1:1' }),
    media: [{ ...video('stripes.mp4'), width: 360, height: 360 }],
    video: [
      sampleClip({ duration: 0.5, transition: { look: 'pixelate', duration: 0.4 } }),
      sampleClip({ id: 'b', start: 0.5, duration: 0.5 }),
    ],
  });
  const middle = (await drawnFrames(graphOf(project), 9, 1))[15] ?? [];
  expect(middle.map((pixel) => colourName(pixel)[0]).join('')).toBe('rbrbrbrbr');
});

test('colours stay what they are, whatever lies over them or around them', async () => {
  const colour = '#20c040';
  await makeColourVideo(file('green.mp4'), [colour], { seconds: 1, size: '640x360' });
  await ffmpeg('-f', 'lavfi', '-i', `color=${colour}:s=100x100`, '-frames:v', '1', file('green.png'));
  const project = sampleProject({
    settings: {
      ...settings({ aspect: '1:1', fill: 'color', fillColor: colour }),
      ...{ captionColor: colour, captionStroke: false, captionSize: 120, captionPop: false },
    },
    media: [
      video('green.mp4'),
      sampleMedia({ id: 'png', kind: 'image', path: file('green.png'), width: 100, height: 100 }),
    ],
    video: [
      sampleClip({ duration: 0.1, transition: { look: 'crossfade', duration: 0.1 } }),
      sampleClip({ id: 'picture', mediaId: 'png', start: 0.1, duration: 0.1, zoom: 0.5 }),
    ],
    texts: [sampleText({ start: 0.25, duration: 0.1 })],
    captions: [{ id: 'burnt', start: 0, duration: 0.2, text: 'Mmm' }],
    overlays: [
      sampleOverlay({ id: 'still', mediaId: 'png', duration: 0.1 }),
      sampleOverlay({ id: 'layer', in: 0, start: 0.1, duration: 0.1 }),
    ],
  });
  const options = { texts: { text: { path: file('green.png'), h: 50 } }, captions: await subtitles(project) };
  const frames = await drawnFrames(graphOf(project, WHOLE, options), 8, 8);
  const pixels = frames.slice(0, 6).flat();
  for (const [index, wanted] of [0x20, 0xc0, 0x40].entries()) {
    const values = pixels.map((pixel) => pixel[index] ?? 0);
    expect(Math.max(...values.map((value) => Math.abs(value - wanted)))).toBeLessThan(9);
  }
});

const box = (...edges: [number, number, number, number]) => ({ box: edges, kind: 'boxed' as const });

/** Red, green, blue and yellow quarters in a white frame, seen as four columns and eight rows. */
test.each<[string, Partial<Clip>, Parameters<typeof sampleFacecam>[0], string]>([
  ['whole', {}, undefined, 'wwww wwww wwww rrgg bbyy wwww wwww wwww'],
  ['zoomed', { zoom: 2 }, undefined, 'wwww wwww rrgg rrgg bbyy bbyy wwww wwww'],
  ['moved', { zoom: 2, x: 100, y: 25 }, undefined, 'rrrr rrrr bbbb bbbb wwww wwww wwww wwww'],
  ['out of sight', { x: 300 }, undefined, 'wwww wwww wwww wwww wwww wwww wwww wwww'],
  ['cropped', { crop: [0.5, 0, 1, 1] }, undefined, 'wwww wwww gggg gggg yyyy yyyy wwww wwww'],
  ['with a cam on top', {}, { band: 50, cams: [box(0, 0.5, 0.5, 1)] }, 'bbbb bbbb bbbb bbbb rrgg rrgg bbyy bbyy'],
  [
    'with two cams over the fitted game',
    {},
    { band: 25, layout: 'fitted', cams: [box(0, 0.5, 0.5, 1), box(0.5, 0, 1, 0.5)] },
    'bbgg bbgg wwww wwww rrgg bbyy wwww wwww',
  ],
  [
    'with a free cam',
    {},
    { layout: 'free', cams: [{ ...box(0.5, 0.5, 1, 1), place: { x: 50, y: 90, w: 100 } }] },
    'wwww wwww wwww rrgg bbyy wwww yyyy yyyy',
  ],
])('a picture is framed: %s', async (_, framing, cams, wanted) => {
  const project = sampleProject({
    settings: settings({ fill: 'color', fillColor: '#ffffff' }),
    media: [video('quarters.mp4')],
    video: [sampleClip({ duration: 1 / 30, ...framing })],
    facecams: cams ? [sampleFacecam(cams)] : [],
  });
  const [frame = []] = await drawnFrames(graphOf(project), 4, 8);
  const letters = frame.map((pixel) => colourName(pixel)[0]).join('');
  expect(letters.match(/.{4}/g)?.join(' ')).toBe(wanted);
});
