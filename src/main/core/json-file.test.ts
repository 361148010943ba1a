import { chmodSync, mkdtempSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  keepDamaged,
  pendingJsonWrites,
  readJsonFile,
  renameWithRetry,
  wasDamaged,
  writeJsonFile,
} from './json-file.ts';

let folder = '';
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'strovia-json-'));
  warn.mockClear();
});
afterEach(() => {
  vi.useRealTimers();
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

test.each([
  ['win32', 'EBUSY', Number.POSITIVE_INFINITY, 12, '[json-file] /a stayed locked (EBUSY) for 4350 ms'],
  ['win32', 'EBUSY', 2, 3, '[json-file] /a was locked; saved after 30 ms'],
  ['win32', 'ENOENT', Number.POSITIVE_INFINITY, 1, null],
  ['linux', 'EBUSY', Number.POSITIVE_INFINITY, 1, null],
] as const)(
  'on %s a rename refused with %s %d times is tried %d times',
  async (platform, code, refusals, tries, line) => {
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    const move = vi.fn(async () => {
      if (move.mock.calls.length <= refusals) throw Object.assign(new Error(code), { code });
    });
    const outcome = Promise.allSettled([renameWithRetry('/a.tmp', '/a', platform, move)]);
    await vi.runAllTimersAsync();
    expect((await outcome)[0].status).toBe(refusals < tries ? 'fulfilled' : 'rejected');
    expect(move).toHaveBeenCalledTimes(tries);
    expect(warn.mock.calls.map((words) => words.join(' '))).toEqual(line ? [line] : []);
  },
);
