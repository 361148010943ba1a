import { chmodSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { keepDamaged, pendingJsonWrites, readJsonFile, wasDamaged, writeJsonFile } from './json-file.ts';

let folder = '';
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-json-'));
  warn.mockClear();
});
afterEach(() => {
  rmSync(folder, { recursive: true });
});

test('a document and its folder are readable by their owner only, whatever an earlier write left behind', async () => {
  const path = join(folder, 'deep', 'a.json');
  await writeJsonFile(path, { version: 1 });
  writeFileSync(`${path}.tmp`, 'half a docu');
  chmodSync(`${path}.tmp`, 0o644);
  await writeJsonFile(path, { version: 2 });
  expect(readFileSync(path, 'utf8')).toBe('{\n  "version": 2\n}\n');
  expect(statSync(path).mode & 0o777).toBe(0o600);
  expect(statSync(join(folder, 'deep')).mode & 0o777).toBe(0o700);
  expect(readdirSync(join(folder, 'deep'))).toEqual(['a.json']);
});

test('a waiting value is replaced by a newer one, and its caller shares the outcome', async () => {
  const path = join(folder, 'a.json');
  const first = writeJsonFile(path, 'first');
  // The write starts a turn later, and from then on a newer value waits for its own.
  await new Promise(setImmediate);
  const second = writeJsonFile(path, 'second');
  const third = writeJsonFile(path, 'third');
  expect(third).toBe(second);
  expect(second).not.toBe(first);
  await first;
  expect(await readJsonFile(path)).toBe('first');
  await second;
  expect(await readJsonFile(path)).toBe('third');
});

test('a waiting write runs although the one before it failed', async () => {
  const path = join(folder, 'a.json');
  const cycle: Record<string, unknown> = {};
  cycle.self = cycle;
  const failing = writeJsonFile(path, cycle);
  failing.catch(() => {});
  await new Promise(process.nextTick);
  const next = writeJsonFile(path, 'sound');
  await pendingJsonWrites();
  await expect(failing).rejects.toThrow(/circular/);
  await next;
  expect(await readJsonFile(path)).toBe('sound');
});

test('a damaged document reads as nothing and is kept aside once', async () => {
  const path = join(folder, 'a.json');
  expect(await readJsonFile(path)).toBeUndefined();
  expect(warn).not.toHaveBeenCalled();
  expect(wasDamaged(path)).toBe(false);

  writeFileSync(path, '{"streamers": [');
  expect(await readJsonFile(path)).toBeUndefined();
  expect(warn).toHaveBeenCalledWith('[json-file]', path, 'is not valid JSON; using defaults');
  expect(wasDamaged(path)).toBe(true);

  await writeJsonFile(path, {});
  await keepDamaged(path);
  expect(readFileSync(`${path}.damaged`, 'utf8')).toBe('{"streamers": [');
  await expect(readJsonFile(folder)).rejects.toThrow('EISDIR');
});
