import { IntlMessageFormat } from 'intl-messageformat';
import { describe, expect, it } from 'vitest';
import { LANGUAGES, type Language } from './language.ts';
import type { Message } from './message.ts';

const catalogues = import.meta.glob<Record<string, Record<string, Message>>>('/src/**/*-messages.ts', { eager: true });
const sources = import.meta.glob<string>(['/src/**/*.{ts,tsx}', '!/src/**/*.test.*'], {
  query: '?raw',
  import: 'default',
  eager: true,
});

type Nodes = ReturnType<IntlMessageFormat['getAst']>;

/** Every argument and tag of a text, once each: languages differ in whether they write a count as a plural. */
function placeholders(nodes: Nodes): string[] {
  const names = nodes.flatMap((node) => {
    if ('children' in node) return [`<${node.value}>`, ...placeholders(node.children)];
    if ('options' in node) {
      return [node.value, ...Object.values(node.options).flatMap((option) => placeholders(option.value))];
    }
    return 'value' in node && node.type !== 0 ? [node.value] : [];
  });
  return [...new Set(names)].sort();
}

const inText = (message: Message, language: Language) =>
  placeholders(new IntlMessageFormat(message[language], language).getAst());

describe.each(Object.entries(catalogues))('%s', (_file, tables) => {
  it.each(Object.entries(tables))('%s parses and asks for the same values in all languages', (_name, table) => {
    for (const [key, message] of Object.entries(table)) {
      for (const language of LANGUAGES) {
        expect(message[language].trim(), `${key} in ${language}`).not.toBe('');
        expect(inText(message, language), `${key} in ${language}`).toEqual(inText(message, 'en'));
      }
    }
  });
});

it('finds every table, since each stands in a file named after it', () => {
  const astray = Object.keys(sources).filter(
    (file) => !(file in catalogues) && /\bdefineMessages\(/.test(sources[file] ?? '') && !file.endsWith('/message.ts'),
  );
  expect(astray).toEqual([]);
});
