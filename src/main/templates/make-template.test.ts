/*
 * Checks how a project becomes a template, and that the way back through `applyTemplate` or
 * `looksToDesign` loses neither look nor times. Most tests build on one sample project that holds
 * the borderline cases, and pass it through `make`, which fixes id, name and time so that results
 * can be compared.
 */
import { expect, test } from 'vitest';
import { deleteClips } from '../../shared/edits/delete-clips.ts';
import {
  sampleClip,
  sampleFacecam,
  sampleMedia,
  sampleOverlay,
  sampleProject,
  sampleShape,
  sampleText,
} from '../../shared/project/samples.ts';
import { applyTemplate } from '../../shared/templates/apply-template.ts';
import { sampleItem, sampleTemplate } from '../../shared/templates/samples.ts';
import { type Template, TemplateSchema } from '../../shared/templates/template.ts';
import { looksToDesign } from '../../shared/versions/design-projects.ts';
import { makeTemplate } from './make-template.ts';

/**
 * The text 'whole' runs from 0.04 to 9.97 and still counts as lasting the whole video; 'part'
 * starts at 0.06 and does not, though it ends at 10. Of the two overlays only 'a' shows a picture,
 * so 'layer' must not turn up among the images.
 */
const project = sampleProject({
  media: [sampleMedia(), sampleMedia({ id: 'logo', kind: 'image', path: '/logo.png' })],
  video: [sampleClip({ zoom: 2, x: 40 })],
  overlays: [
    sampleOverlay({ id: 'a', mediaId: 'logo', start: 1, crop: [0, 0, 0.5, 1] }),
    sampleOverlay({ id: 'layer', in: 0 }),
  ],
  texts: [
    sampleText({ id: 'whole', start: 0.04, duration: 9.93, followClipId: 'clip', fillsWithNote: true }),
    sampleText({ id: 'part', start: 0.06, duration: 9.94 }),
  ],
  shapes: [sampleShape({ duration: 10 })],
  facecams: [sampleFacecam({ layout: 'free', band: 40 })],
});
const pictures = new Map([['logo', '/own/logo.png']]);
const make = (from = project, copies = pictures) => makeTemplate('t', 'Name', from, copies, 5);

test('a template holds the look of its project and the times of its items', () => {
  const template = make();
  expect(template).toMatchObject({
    look: { framing: { zoom: 2, x: 40, y: 50 }, captionFont: 'bebas' },
    images: [{ path: '/own/logo.png', crop: [0, 0, 0.5, 1], timing: { whole: false, start: 1, duration: 5 } }],
    texts: [{ timing: { whole: true } }, { timing: { whole: false, start: 0.06, duration: 9.94 } }],
    withCam: { layout: 'free', band: 40, places: [null] },
  });
  expect(template.texts[0]?.item).toMatchObject({ text: 'Words', fillsWithNote: true });
  // These belong to an item's place in one project. The start moves to the timing, and only where
  // the item is not whole.
  for (const key of ['id', 'start', 'followClipId']) expect(template.texts[0]?.item).not.toHaveProperty(key);
  // Without a copy of its own for the logo, the template leaves the image out instead of pointing
  // to the project's file.
  expect(make(project, new Map()).images).toEqual([]);
  // Synced templates are compared as text.
  expect(JSON.stringify(TemplateSchema.parse(template))).toBe(JSON.stringify(template));
});

test('each look comes from the project designed for it', () => {
  const { withCam: _, ...plain } = makeTemplate('t', 'Name', { ...project, facecams: [] }, pictures, 5);
  // With neither a facecam in the project nor a second project, there is no look for clips with a
  // cam.
  expect(_).toBeNull();
  const fitted = { ...project, facecams: [sampleFacecam({ layout: 'fitted' })], texts: [] };
  // The second project fills `withCam` alone, so the rest must equal the template made without it.
  // Places are kept for the 'free' layout only, hence the empty list for 'fitted'.
  const both = makeTemplate('t', 'Name', { ...project, facecams: [] }, pictures, 5, fitted, 'with');
  expect(both).toMatchObject({ ...plain, facecam: 'with', withCam: { layout: 'fitted', places: [], texts: [] } });
  // Zoom and position are taken from the first clip only when the scale is 'manual'.
  const filled = { ...project, settings: { ...project.settings, videoScale: 'fill' as const } };
  expect(make(filled).look).not.toHaveProperty('framing');
});

// Zero stands for a project whose video was deleted: the clip is laid out with 20 s and then
// removed.
test.each([0, 8, 10, 30, 600])('a template that is designed anew on %i s of video keeps its times', (duration) => {
  const timed = (start: number, duration: number) => ({
    ...sampleItem(sampleText()),
    timing: { whole: false as const, start, duration },
  });
  // The timed texts run from 0 to 10 and from 27 to 30. On 8 s of video both reach past the end,
  // and on 10 s the first covers it exactly, yet it must come back as timed and not as whole.
  const template = sampleTemplate({ texts: [sampleItem(sampleText()), timed(0, 10), timed(27, 3)] });
  // Emptied of its own items, so that the texts found afterwards are the template's alone.
  const clip = { ...project, texts: [], shapes: [], overlays: [], video: [sampleClip({ duration: duration || 20 })] };
  const { plain } = looksToDesign(clip, template, () => 'new');
  const timings = ({ texts }: Template) => texts.map(({ timing }) => timing);
  expect(timings(make(duration > 0 ? plain : deleteClips(plain, ['clip'])))).toEqual(timings(template));
  expect(timings(make(applyTemplate(clip, template, () => 'new')))).toEqual(timings(template));
});

test('a template put on its own project changes nothing but ids and marks', () => {
  const worn = applyTemplate(project, make(), () => 'new');
  expect(worn.settings).toEqual(project.settings);
  expect(worn.facecams).toEqual(project.facecams);
  // The project's own two texts come first, so the template's start at index 2. The first of them
  // now fills 0 to 10 instead of 0.04 to 9.97, as a whole item keeps no times.
  expect(worn.texts.slice(2)).toMatchObject([
    { start: 0, duration: 10 },
    { start: 0.06, duration: 9.94 },
  ]);
});
