import { expect, test } from 'vitest';
import { casingLocale, defaultCaptionsLanguage, languageName } from './caption-languages.ts';

test('captions are in the chosen language, else in that of the menus', () => {
  expect(defaultCaptionsLanguage(null, 'pt-BR')).toBe('pt');
  expect(defaultCaptionsLanguage('ja', 'fr')).toBe('ja');
  expect([casingLocale(null), casingLocale('jw'), casingLocale('tr')]).toEqual(['en', 'jv', 'tr']);
});

test.each([
  ['de', 'en', 'German'],
  ['de', 'fr', 'Allemand'],
  // Turkish has a capital of its own for the dotted i.
  ['en', 'tr', 'İngilizce'],
  ['jw', 'en', 'Javanese'],
  ['xx', 'en', 'Xx'],
  ['not a code', 'de', 'Not a code'],
] as const)('%s is called in %s: %s', (code, language, name) => {
  expect(languageName(code, language)).toBe(name);
});
