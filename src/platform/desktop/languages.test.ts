import { expect, test } from 'vitest';
import { languagesInAnswer, languagesOfEnvironment } from './languages.ts';

test.each([
  [{ LANG: 'de_AT.UTF-8' }, ['de-AT']],
  [{ LANG: 'en_US.UTF-8', LC_ALL: 'pt_BR.UTF-8', LANGUAGE: 'pt_BR:pt:en' }, ['pt-BR', 'pt', 'en']],
  [{ LANG: 'en_US.UTF-8', LC_ALL: '', LC_MESSAGES: 'sr_RS@latin', LANGUAGE: '' }, ['sr-RS']],
  [{ LANG: 'C.UTF-8', LANGUAGE: 'de' }, []],
  [{}, []],
])('%j asks for %j', (env, languages) => {
  expect(languagesOfEnvironment(env)).toEqual(languages);
});

test.each([
  ['macOS', '(\n    "en-US",\n    "zh-Hans-CN"\n)\n', ['en-US', 'zh-Hans-CN']],
  [
    'Windows',
    '\r\nHKEY_CURRENT_USER\\Control Panel\\International\\User Profile\r\n    Languages    REG_MULTI_SZ    en-US\\0de-DE\r\n\r\n',
    ['en-US', 'de-DE'],
  ],
])('the answer of %s', (_, answer, languages) => {
  expect(languagesInAnswer(answer)).toEqual(languages);
});
