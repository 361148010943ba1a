import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { z } from 'zod';
import { recordsIn } from '../../shared/repair.ts';
import { createDocument } from './document.ts';
import { pendingJsonWrites } from './json-file.ts';

let folder = '';
const file = () => join(folder, 'words.json');

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-documents-'));
});
afterEach(() => rmSync(folder, { recursive: true, force: true }));

const wordsDocument = () =>
  createDocument(file, (raw) => {
    const { value: words, isWhole } = recordsIn(raw, 'words', z.string());
    return { value: { words }, isWhole };
  });
type Words = { words: string[] };
const add =
  (word: string) =>
  ({ words }: Words): Words => ({ words: [...words, word] });

const stored = () => JSON.parse(readFileSync(file(), 'utf8')).words;
/** A folder where the temporary file would go makes every write fail. */
const blockWrites = () => mkdirSync(`${file()}.tmp`);
const allowWrites = () => rmSync(`${file()}.tmp`, { recursive: true });

test('what a request failed to save is taken back, and what has happened stays until it can be written', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const document = wordsDocument();
  const shown: string[] = [];
  document.onChange(({ words }) => shown.push(words.join(' ')));
  await document.change(add('one'));

  blockWrites();
  document.keep(add('two'));
  document.hold(add('three'));
  await expect(document.change(add('four'))).rejects.toThrow('EISDIR');
  expect(shown).toEqual(['one', 'one two', 'one two three', 'one two three four', 'one two three']);
  await pendingJsonWrites();
  expect(logged.mock.calls.map(([line]) => line)).toEqual([
    "[documents] couldn't save words.json; the next change saves it",
  ]);
  expect(stored()).toEqual(['one']);

  allowWrites();
  document.keep((words) => words);
  await pendingJsonWrites();
  expect(stored()).toEqual(['one']);
  await document.change(add('five'));
  expect(stored()).toEqual(['one', 'two', 'three', 'five']);
});

test('a change that is saved late does not become what a later one is taken back to', async () => {
  const document = wordsDocument();
  await document.load();
  const first = document.change(add('one'));
  document.keep(() => ({ words: ['other'] }));
  await first;
  await pendingJsonWrites();
  blockWrites();
  await expect(document.change(add('two'))).rejects.toThrow('EISDIR');
  expect(document.now()).toEqual({ words: ['other'] });
});

test('the file is read once, and a copy is kept of one that was not understood whole', async () => {
  writeFileSync(file(), '{"words": ["one", 2]}');
  const document = wordsDocument();
  await Promise.all([document.change(add('three')), document.change(add('four'))]);
  expect(stored()).toEqual(['one', 'three', 'four']);
  expect(readFileSync(`${file()}.damaged`, 'utf8')).toBe('{"words": ["one", 2]}');
});

test('a file that cannot be read is not taken for an empty one, and is read again the next time', async () => {
  mkdirSync(file());
  const document = wordsDocument();
  await expect(document.change(add('one'))).rejects.toThrow('EISDIR');
  rmSync(file(), { recursive: true });
  writeFileSync(file(), '{"words": ["zero"]}');
  expect(await document.change(add('one'))).toEqual({ words: ['zero', 'one'] });
});
