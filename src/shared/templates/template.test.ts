import { expect, test } from 'vitest';
import { categoriesOf, NO_BADGE, sameBadge } from './badge.ts';
import { facecamChoice, versionKey } from './template.ts';
import { parseTemplatesDocument } from './templates-document.ts';

const look = {
  aspect: '9:16',
  fill: 'blur',
  fillColor: 'red',
  captionSize: 400,
  captionColor: '#ffffff',
  captionLength: 'short',
  captionOffset: 0,
  masterVolume: 1,
};
const stored = { id: 'a', name: 'A', updatedAt: 1, look, images: [], texts: [] };
const read = (template: object) => parseTemplatesDocument({ templates: [template] }).value.templates[0];

test('a template that cannot be read goes, and the others keep their order', () => {
  const { updatedAt: _, ...undated } = stored;
  const { texts: __, ...textless } = stored;
  const templates = [{ ...stored, id: 'first' }, undated, textless, null, { ...stored, id: '../up' }, stored];
  expect(parseTemplatesDocument({ templates }).value.templates.map(({ id }) => id)).toEqual(['first', 'a']);
  expect(parseTemplatesDocument(undefined).value).toEqual({ version: 1, templates: [] });
});

test('an unknown badge or choice is lost by itself', () => {
  const template = read({ ...stored, color: 'red', icon: 'rocket', category: 'x'.repeat(31), facecam: 'maybe' });
  expect(template).toMatchObject({ ...NO_BADGE, shapes: [], withCam: null });
  expect(template).not.toHaveProperty('facecam');
  expect(template && facecamChoice(template)).toBe('with');
  expect(versionKey('abc', true) + versionKey('abc', false)).toBe('abc/camabc/plain');
});

test('a look reads as it was when it was saved', () => {
  expect(read(stored)?.look).toMatchObject({ captionBackground: true, autoLoudness: true, captionSize: 400 });
  const odd = { ...look, fill: 'fit', autoLoudness: false, framing: { zoom: 0.05, x: 1, y: 1 } };
  const template = read({ ...stored, look: odd });
  expect(template?.look).toMatchObject({ fill: 'color', fillColor: '#000000', autoLoudness: false });
  expect(template?.look).not.toHaveProperty('framing');
  expect(read({ ...stored, look: { ...look, captionOpacity: 0 } })).toBeUndefined();
  // Synced templates are compared as text, so a template written by this release reads back the same.
  expect(JSON.stringify(read(template as object))).toBe(JSON.stringify(template));
});

test('categories differ by their words alone', () => {
  const categories = ['Gaming', ' gaming ', '', 'Chat'].map((category) => ({ category }));
  expect(categoriesOf(categories)).toEqual(['Chat', 'Gaming']);
  expect(sameBadge({ ...NO_BADGE, category: 'Chat ' }, { ...NO_BADGE, category: 'Chat' })).toBe(true);
});
