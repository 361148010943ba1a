import { expect, test } from 'vitest';
import { appendClip } from '../edits/append-clip.ts';
import { deleteClips } from '../edits/delete-clips.ts';
import { pinRows } from '../edits/pin-rows.ts';
import { trimClip } from '../edits/trim.ts';
import { updateClip } from '../edits/update-items.ts';
import { updateSettings } from '../edits/update-settings.ts';
import type { FacecamAnswer } from '../facecams/answer.ts';
import { type Project, ProjectSchema } from '../project/document.ts';
import { projectLength } from '../project/queries.ts';
import {
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleShape,
  sampleText,
} from '../project/samples.ts';
import { DEFAULT_SETTINGS } from '../project/settings.ts';
import { applyTemplate } from './apply-template.ts';
import { answerWithTemplate, matchTemplateLook } from './follow-facecams.ts';
import { sampleCamLook, sampleImage, sampleItem, sampleTemplate } from './samples.ts';
import type { Template } from './template.ts';
import { makesCaptions, templateForClip, templateMakesCaptions } from './template-for-clip.ts';

const ids = () => {
  let count = 0;
  return () => `${++count}`;
};
const clip = sampleProject({ video: [sampleClip()] });

test('a template replaces what templates added, in a fixed order of ids', () => {
  const worn = {
    ...clip,
    media: [...clip.media, sampleMedia({ id: 'known', path: '/known.png', kind: 'image' })],
    overlays: [sampleOverlay({ id: 'old', fromTemplate: 'other' }), sampleOverlay({ id: 'own' })],
    texts: [sampleText({ id: 'old text', fromTemplate: 'template' })],
  };
  const template = sampleTemplate({
    images: [
      sampleImage(),
      sampleImage({ timing: { whole: false, start: 2, duration: 1 } }),
      sampleImage({ path: '/known.png' }),
    ],
    texts: [sampleItem({ text: 'broken' }), sampleItem(sampleText({ text: 'Title' }))],
    shapes: [sampleItem({ ...sampleShape(), color: 'red' }), sampleItem(sampleShape())],
  });
  const styled = applyTemplate(worn, template, ids());
  expect(styled.media.slice(2)).toMatchObject([{ id: '1', kind: 'image', hasAudio: false }]);
  expect(styled.overlays.map(({ id, mediaId, duration }) => [id, mediaId, duration])).toEqual([
    ['own', 'media', 5],
    ['2', '1', 10],
    ['3', '1', 1],
    ['4', 'known', 10],
  ]);
  expect(styled.texts).toMatchObject([{ id: '6', text: 'Title', duration: 10, fromTemplate: 'template' }]);
  expect(styled.shapes.map(({ id }) => id)).toEqual(['8']);
  expect(styled.template).toEqual({ id: 'template', withCam: false, facecam: 'with' });

  const empty = applyTemplate({ ...worn, video: [] }, template, ids());
  expect([empty.overlays.length, empty.texts.length, empty.shapes.length]).toEqual([2, 0, 0]);
});

test('a clip ends with its video or what the user put after it, whatever its template has for longer ones', () => {
  const timed = (start: number, duration: number) => ({
    ...sampleItem(sampleText()),
    timing: { whole: false as const, start, duration },
  });
  const template = sampleTemplate({ texts: [sampleItem(sampleText()), timed(0, 10), timed(7, 9), timed(27, 3)] });
  const worn = applyTemplate(clip, template, ids());
  const times = ({ texts }: Project) => texts.map(({ start, duration }) => [start, duration]);
  const cut = trimClip(worn, 'clip', 'end', 6, true);
  expect([worn, cut].map(projectLength)).toEqual([10, 6]);
  expect(projectLength({ ...worn, shapes: [sampleShape({ duration: 12 })] })).toBe(12);
  // The title for the first seconds of any clip covered all of this one.
  const longer = trimClip(cut, 'clip', 'end', 30, true);
  expect(times(longer)).toEqual([[0, projectLength(longer)], ...times(worn).slice(1)]);
  expect(appendClip(deleteClips(worn, ['clip']), 'media', ids()).video).toMatchObject([{ start: 0 }]);
  // A template is designed with all that it has.
  expect(projectLength({ ...worn, template: null })).toBe(30);
});

test('a project keeps its own value where the template has one that it could not hold', () => {
  const look = {
    ...DEFAULT_SETTINGS,
    captionColor: 'red',
    captionSize: 500,
    captionOffset: 3,
    masterVolume: 9,
    captionX: 20,
  };
  const styled = applyTemplate(clip, sampleTemplate({ look }), ids());
  expect(styled.settings).toEqual({ ...DEFAULT_SETTINGS, captionX: 20 });
  expect(ProjectSchema.parse(styled)).toEqual(styled);
});

test.each([
  { texts: [{ text: '@me' }, { text: 'Title' }], shown: ['@me', 'wow'], marked: 1 },
  { texts: [{ text: 'One' }, { text: 'Two', fillsWithNote: true }], shown: ['One', 'wow'], marked: 1 },
  { texts: [{ text: 'One', keepsOwnWords: true }, { text: '@me' }], shown: ['One', '@me'], marked: -1 },
])('of the texts $texts the note goes into $marked', ({ texts, shown, marked }) => {
  const template = sampleTemplate({ texts: texts.map((text) => sampleItem(sampleText(text))) });
  const noted = applyTemplate({ ...clip, note: 'wow' }, template, ids());
  expect(noted.texts.map(({ text }) => text)).toEqual(shown);
  expect(noted.texts.findIndex(({ fillsWithNote }) => fillsWithNote)).toBe(marked);
  const plain = applyTemplate(clip, template, ids());
  expect(plain.texts.map(({ text }) => text)).toEqual(texts.map(({ text }) => text));
  expect(plain.texts.findIndex(({ fillsWithNote }) => fillsWithNote)).toBe(marked);
});

const cams = { ...clip, facecams: [sampleFacecam({ suggested: true })], facecamsChecked: ['media'] };
const twoLooks = sampleTemplate({
  texts: [sampleItem(sampleText({ text: 'plain' }))],
  withCam: sampleCamLook({
    texts: [sampleItem(sampleText({ text: 'cam' }))],
    layout: 'free',
    band: 40,
    places: [{ x: 1, y: 2, w: 3 }],
  }),
});
const inCamLook = { layout: 'free', band: 40, suggested: false, cams: [{ place: { x: 1, y: 2, w: 3 } }] };

test('the choice of the template decides about the facecams', () => {
  expect(applyTemplate(cams, { ...twoLooks, facecam: 'without' }, ids())).toMatchObject({
    facecams: [],
    facecamsChecked: ['media'],
    template: { withCam: false, facecam: 'without' },
    texts: [{ text: 'plain' }],
  });
  expect(applyTemplate(cams, twoLooks, ids())).toMatchObject({
    facecams: [inCamLook],
    facecamsChecked: ['media'],
    texts: [{ text: 'cam' }],
  });
  expect(applyTemplate({ ...cams, facecams: [] }, twoLooks, ids()).facecamsChecked).toEqual([]);
});

const cam = { box: [0, 0, 0.2, 0.2] as [number, number, number, number], kind: 'boxed' as const, score: 1 };
const answer: FacecamAnswer = {
  stretches: [{ start: 0, end: 10, cams: [cam] }],
  found: [cam],
  fullframe: false,
  guess: null,
  streamerId: null,
  remembered: null,
};

test('the look follows the use of facecams', () => {
  const templates = [twoLooks];
  const worn = applyTemplate(cams, twoLooks, ids());
  expect(matchTemplateLook(worn, templates, ids())).toBe(worn);
  const bare = matchTemplateLook({ ...worn, facecams: [], facecamsChecked: [] }, templates, ids());
  expect(bare.texts.map(({ text }) => text)).toEqual(['plain']);
  expect(matchTemplateLook({ ...worn, facecams: [] }, [], ids()).texts).toBe(worn.texts);
  const emptied = { ...worn, video: [], facecams: [] };
  expect(matchTemplateLook(emptied, templates, ids())).toBe(emptied);
  expect(answerWithTemplate(bare, 'media', answer, templates, ids())).toMatchObject({
    facecams: [inCamLook],
    facecamsChecked: ['media'],
    texts: [{ text: 'cam' }],
  });
  expect(answerWithTemplate(clip, 'media', answer, templates, ids()).facecams).toMatchObject([{ suggested: true }]);
  const without = applyTemplate(clip, { ...twoLooks, facecam: 'without' }, ids());
  expect(answerWithTemplate(without, 'media', answer, templates, ids())).toBe(without);
});

const filling = { ...DEFAULT_SETTINGS, videoScale: 'fill' as const };
const filled = sampleTemplate({
  look: filling,
  texts: [
    sampleItem(sampleText({ text: 'plain' })),
    { ...sampleItem(sampleText({ text: 'end' })), timing: { whole: false, start: 8, duration: 2 } },
  ],
  withCam: sampleCamLook({ look: filling, texts: [sampleItem(sampleText({ text: 'cam' }))], band: 40 }),
});

test.each<[string, (project: Project) => Project, { texts: string[]; zoom: number }]>([
  ['left as it was', (project) => project, { texts: ['cam'], zoom: 1 }],
  [
    'that a cut made longer by a hair',
    (project) => ({ ...project, video: project.video.map((clip) => ({ ...clip, duration: clip.duration + 1e-12 })) }),
    { texts: ['cam'], zoom: 1 },
  ],
  ['that was dragged about on the timeline', pinRows, { texts: ['cam'], zoom: 1 }],
  ['that was cut shorter', (project) => trimClip(project, 'clip', 'end', 7, true), { texts: ['cam'], zoom: 1 }],
  ['that lost its title', (project) => ({ ...project, texts: [] }), { texts: [], zoom: 1 }],
  ['in another frame', (project) => updateSettings(project, { aspect: '1:1' }), { texts: ['plain', 'end'], zoom: 1 }],
  [
    'drawn nearer by hand',
    (project) => updateClip(project, 'clip', { zoom: 2 * (project.video[0]?.zoom ?? 0) }),
    { texts: ['plain', 'end'], zoom: 2 },
  ],
])(
  'a clip %s takes in a facecam that was found late, and keeps what the user has changed',
  (_, change, { texts, zoom }) => {
    const changed = change(applyTemplate(clip, filled, ids()));
    const answered = answerWithTemplate(changed, 'media', answer, [filled], ids());
    expect(answered).toMatchObject({ facecams: [{ band: 40, suggested: false }], settings: changed.settings });
    expect([answered.texts.map(({ text }) => text), answered.video[0]?.zoom]).toEqual([texts, expect.closeTo(zoom)]);
    expect(matchTemplateLook(answered, [filled], ids())).toBe(answered);
    // The user may have it selected.
    expect(answered.texts[0]?.id).toBe(changed.texts[0]?.id);
  },
);

const named = (id: string, given: Partial<Template> = {}) => sampleTemplate({ id, ...given });

test.each([
  { groups: ['a'], expected: 'a', why: 'the only group' },
  { groups: ['gone'], expected: 'b', why: 'its template was deleted' },
  { groups: ['a', 'a'], expected: 'a', why: 'all groups of the streamer agree' },
  { groups: ['a', 'b'], expected: 'b', why: 'they differ' },
  { groups: [], expected: 'b', why: 'there is no group' },
])('a new clip gets template $expected: $why', ({ groups, expected }) => {
  const all = groups.map((templateId) => ({ streamerIds: ['s'], templateId }));
  expect(templateForClip('s', all, 'b', [named('a'), named('b')])).toBe(expected);
});

test('captions are made for the looks that ask for them', () => {
  const look = { ...DEFAULT_SETTINGS, addCaptions: true };
  const templates = [named('a', { withCam: sampleCamLook({ look }) }), named('b')];
  const groups = [{ streamerIds: ['s'], templateId: 'a' }];
  expect(templateMakesCaptions('s', 'b', groups, templates)).toBe(true);
  expect(templateMakesCaptions(null, 'b', groups, templates)).toBe(false);
  expect(templateMakesCaptions('s', null, groups, [{ ...named('a', templates[0]), facecam: 'without' }])).toBe(false);

  const asked = applyTemplate(clip, sampleTemplate({ look }), ids());
  expect(makesCaptions(asked)).toBe(true);
  expect(makesCaptions({ ...asked, media: [sampleMedia({ hasAudio: false })] })).toBe(false);
});
