import { expect, it } from 'vitest';
import { languageFromPreferences } from './language.ts';

it.each([
  [['fr-CA', 'en-US'], 'fr'],
  [['zh-Hant-TW', 'es-419'], 'es'],
  [['pt-PT'], 'pt-BR'],
  [['PT_br'], 'pt-BR'],
  [['nb-NO', 'da-DK'], 'en'],
  [['den', 'tr'], 'tr'],
  [[], 'en'],
])('of %j the interface speaks %s', (tags, language) => {
  expect(languageFromPreferences(tags)).toBe(language);
});
