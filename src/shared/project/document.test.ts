import { expect, test } from 'vitest';
import { ProjectSchema } from './document.ts';
import { DEFAULT_SETTINGS } from './settings.ts';

const settings = {
  aspect: '9:16',
  fill: 'fit',
  fillColor: '#ff0000',
  masterVolume: 1,
  captionSize: 32,
  captionColor: '#ffffff',
};
const old = { version: 1, id: 'p', name: 'Old', settings, media: [], video: [] };

test('a project from before most fields existed reads as it looked then', () => {
  const project = ProjectSchema.parse({
    ...old,
    captionsLanguage: 'klingon',
    template: { id: 't', withCam: true, facecam: 'sometimes' },
    facecams: [
      { id: 'a', start: 0, duration: 1, cams: [], checking: true },
      { id: 'b', start: 0, duration: 1, cams: [{ box: [0, 0, 2, 1] }], checking: false },
    ],
    retired: true,
  });
  expect(project.settings).toMatchObject({
    fill: 'color',
    fillColor: '#000000',
    captionFont: 'inter',
    captionOffset: -0.15,
  });
  expect(project).toMatchObject({ captionsLanguage: null, captions: [], fitTimeline: false });
  expect(project.template).toStrictEqual({ id: 't', withCam: true });
  expect(project.facecams).toStrictEqual([
    {
      id: 'b',
      start: 0,
      duration: 1,
      cams: [{ box: [0, 0, 2, 1], kind: 'boxed' }],
      found: [],
      layout: 'split',
      band: 35,
      suggested: false,
    },
  ]);
  expect(project).not.toHaveProperty('retired');
  expect(project).not.toHaveProperty('versions');
  expect(ProjectSchema.parse(old).facecams).toEqual([]);
});

const clip = { id: 'c', mediaId: 'm', start: 0, in: 0, duration: 1, volume: 1 };
const media = { id: 'm', path: '/m.mp4', name: 'm', kind: 'video', duration: 1, width: 1, height: 1, hasAudio: true };

test.each([
  ['another version', { version: 2 }],
  ['a clip that is too fast', { video: [{ ...clip, speed: 12 }] }],
  ['a clip that is too loud', { video: [{ ...clip, volume: 2.5 }] }],
  ['too many sound peaks', { media: [{ ...media, waveform: Array(1025).fill(0) }] }],
  ['settings without a caption size', { settings: { ...DEFAULT_SETTINGS, captionSize: undefined } }],
  ['a caption offset out of range', { settings: { ...DEFAULT_SETTINGS, captionOffset: 2.5 } }],
  ['a caption without length', { captions: [{ id: 'c', start: 0, duration: 0, text: '' }] }],
])('%s makes the whole project unreadable', (_, change) => {
  expect(ProjectSchema.safeParse({ ...old, ...change }).success).toBe(false);
});
