import { expect, test } from 'vitest';
import { otherNames, searchHit } from './search-hit.ts';
import { searchNames } from './search-names-messages.ts';

const en = (key: keyof typeof searchNames) => otherNames(searchNames[key], 'en');
const general = ['General'];
const output = [...general, 'Output', en('output')];
const themes = [...general, 'Themes', en('themes')];
const encoder = ['Encoder', en('encoder')];
const template = ['Default template', en('defaultTemplate')];

test.each([
  ['', output, encoder, 'row'],
  ['  ', output, encoder, 'row'],
  ['dark mode', themes, ['Accent'], 'row'],
  ['theme', themes, ['Accent'], 'place'],
  ['nv', output, encoder, 'row'],
  ['quick', output, encoder, 'row'],
  ['sync', output, encoder, null],
  ['preset', output, template, 'row'],
  ['presets', output, template, 'row'],
  ['exports', output, template, 'row'],
  ['language general', general, ['Language'], 'row'],
  ['general nothing', general, ['Language'], null],
  ['resolucion', general, ['La resolución'], 'row'],
  ['ISTANBUL', general, ['İstanbul'], 'row'],
  ['kisayol', general, [otherNames({ tr: 'kısayol tuşları' } as never, 'tr')], 'row'],
  ['STROVIA’S', general, ["Strovia's menus"], 'row'],
])('%j in %j finds %j: %s', (query, place, texts, hit) => {
  expect(searchHit(query, place, texts)).toBe(hit);
});
