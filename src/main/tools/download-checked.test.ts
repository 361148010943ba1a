import { createHash, randomBytes } from 'node:crypto';
import { mkdtempSync } from 'node:fs';
import { readdir, readFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { type DownloadOptions, downloadChecked, fileMatchesDigest } from './download-checked.ts';
import { startStandInDownloads, type Treatment, treatments } from './stand-in-downloads.ts';

vi.mock('../core/translate.ts', async () => {
  const { translator } = await import('../../shared/words/translator.ts');
  return { translate: translator('en') };
});

const file = randomBytes(100_000);
const expected = { bytes: file.length, sha256: createHash('sha256').update(file).digest('hex') };
const server = await startStandInDownloads({ '/tool': file });
afterAll(() => server.stop());

let folder: string;
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  folder = mkdtempSync(join(tmpdir(), 'download-'));
  server.requests.length = 0;
});

const { drop, stall, busy, ignoreRange, gone, short, endless, wrongByte } = treatments;

const download = (mishaps: Treatment[], options: DownloadOptions = {}) => {
  server.mishaps.splice(0, Number.POSITIVE_INFINITY, ...mishaps);
  const waits = { retryWaitsMs: [1, 1, 1, 1], stallMs: mishaps.includes(stall) ? 1000 : 30_000 };
  return downloadChecked(`${server.address}/tool`, join(folder, 'new', 'tool'), expected, { ...waits, ...options });
};

test.each([
  ['no mishap', [], ['/tool']],
  ['dropped connections', [drop, drop], ['/tool', '/tool bytes=50000-', '/tool bytes=75000-']],
  ['a stall and a busy server', [stall, busy], ['/tool', '/tool bytes=10-', '/tool bytes=10-']],
  ['a server that ignores ranges', [drop, ignoreRange], ['/tool', '/tool bytes=50000-']],
])('the file arrives whole over %s', async (_, mishaps, requests) => {
  const pauses: boolean[] = [];
  const progress: number[] = [];
  await download(mishaps, { onPause: (paused) => pauses.push(paused), onProgress: (bytes) => progress.push(bytes) });
  expect(await readFile(join(folder, 'new', 'tool'))).toEqual(file);
  expect(server.requests).toEqual(requests);
  expect(pauses).toEqual(requests.slice(1).flatMap(() => [true, false]));
  expect(progress.at(-1)).toBe(file.length);
  expect(await fileMatchesDigest(join(folder, 'new', 'tool'), expected.sha256)).toBe(true);
});

test.each([
  ['one byte short', [short], 'Got 99999 bytes, expected 100000. Try again', 1],
  ['longer than expected', [endless], /^Got \d+ bytes, expected 100000/, 1],
  ['one byte wrong', [wrongByte], "The file didn't match its checksum. Try again", 1],
  ['gone from the server', [gone], 'The server answered 404', 1],
  ['dropped once too often', [drop, drop, drop, drop, drop], /./, 5],
])('a file that is %s leaves nothing behind', async (_, mishaps, message, requests) => {
  await expect(download(mishaps)).rejects.toThrow(message);
  expect(server.requests).toHaveLength(requests);
  expect(await readdir(join(folder, 'new'))).toEqual([]);
});

test('a caller who gives up ends the wait for the connection', async () => {
  const abort = new AbortController();
  const options = { retryWaitsMs: [60_000], signal: abort.signal, onPause: () => abort.abort() };
  await expect(download([drop], options)).rejects.toThrow();
  expect(server.requests).toHaveLength(1);
  expect(await readdir(join(folder, 'new'))).toEqual([]);
});
