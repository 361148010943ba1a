/*
 * Runs the download, unpacking and lookup of tools against a local HTTP server and a temporary
 * user folder. Each test packs small shell scripts into archives and hands them to `offer`, which
 * serves them, writes the manifest and loads the modules anew. The environment has to be stubbed
 * before that load, because paths and the list of archives are kept in module state. Statuses that
 * are pushed on the way collect in `pushed`, where the tests read their order.
 */
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { readdir, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { create } from 'tar';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ToolsStatus } from '../../shared/system/tools-status.ts';
import { startStandInDownloads, treatments } from './stand-in-downloads.ts';

const pushed: ToolsStatus[] = [];
vi.mock('../core/push-event.ts', () => ({ pushEvent: (_: string, status: ToolsStatus) => pushed.push(status) }));
vi.mock('../core/translate.ts', async () => {
  const { translator } = await import('../../shared/words/translator.ts');
  return { translate: translator('en') };
});

/**
 * vi.mock is moved above ordinary declarations, and its factory reads this value as soon as the
 * mocked module loads, so it has to be hoisted too. `pushed` needs no such care: it is touched
 * only when an event is pushed.
 */
const trackUsageOnce = vi.hoisted(() => vi.fn());
vi.mock('../reports/track-usage.ts', () => ({ trackUsageOnce }));

let userData: string;
beforeEach(() => {
  pushed.length = 0;
  userData = mkdtempSync(join(tmpdir(), 'tools-'));
  vi.stubEnv('STROVIA_USER_DATA', userData);
  vi.stubEnv('STROVIA_TOOLS_MANIFEST', join(userData, 'tools.json'));
  vi.stubEnv('STROVIA_DOWNLOAD_RETRY_MS', '1');
  // Replaces the rest after every kind of failure: without it, the unknown failure in the first
  // test would cost five minutes.
  vi.stubEnv('STROVIA_TOOLS_RETRY_MS', '50');
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => vi.unstubAllEnvs());

/** An archive with one program, which prints what it is. */
async function pack(file: string, text: string) {
  const folder = mkdtempSync(join(tmpdir(), 'archive-'));
  mkdirSync(dirname(join(folder, file)), { recursive: true });
  writeFileSync(join(folder, file), `#!/bin/sh\necho ${text}\n`, { mode: 0o755 });
  const pieces = create({ cwd: folder, portable: true }, [file.split('/')[0] ?? '']);
  return brotliCompressSync(Buffer.concat(await pieces.collect()));
}

/** Serves archives and writes the manifest that names them; answers the tools as a fresh start of Strovia has them. */
async function offer(tools: { name: string; version: string; archive: Buffer; signed?: boolean }[]) {
  // Size and hash come from the very bytes that are served, so only a mishap can make them differ.
  // The place in the list names the file: the first archive is 0.tar.br, served as
  // /tools/0.tar.br.
  const entries = tools.map(({ archive, ...tool }, place) => ({
    ...tool,
    file: `${place}.tar.br`,
    bytes: archive.length,
    sha256: createHash('sha256').update(archive).digest('hex'),
  }));
  const files = Object.fromEntries(tools.map(({ archive }, place) => [`/tools/${place}.tar.br`, archive]));
  const server = await startStandInDownloads(files);
  vi.stubEnv('STROVIA_TOOLS_URL', server.address);
  writeFileSync(join(userData, 'tools.json'), JSON.stringify({ version: 1, target: 'test', tools: entries }));
  // The manifest is read once per module load and the tools folder is fixed on import; without the
  // reset, a test would go on with those of the test before.
  vi.resetModules();
  const downloads = await import('./tool-downloads.ts');
  const { runFfmpeg } = await import('./ffmpeg.ts');
  const paths = await import('./tool-paths.ts');
  return { server, downloads, runFfmpeg, paths };
}

test('tools arrive over a bad connection, and then run', async () => {
  const ffmpeg = await pack('ffmpeg/bin/ffmpeg', 'the downloaded one');
  const cards = await pack('whisper/whisper-server', 'for cards');
  const { server, downloads, runFfmpeg } = await offer([
    { name: 'whisper', version: '1.8.0 cuda', signed: true, archive: cards },
    { name: 'whisper', version: '1.8.0', archive: await pack('whisper/whisper-server', 'for all') },
    { name: 'ffmpeg', version: '7.1', archive: ffmpeg },
  ]);
  // Leftovers of an older version and of an unpacking that was cut short: neither may survive, nor
  // get in the way of the new folders.
  mkdirSync(join(userData, 'tools', 'whisper-1.7.0'), { recursive: true });
  mkdirSync(join(userData, 'tools', 'ffmpeg-7.1.unpacking'), { recursive: true });
  const { drop, ignoreRange, wrongByte, gone } = treatments;
  // Both tools draw on this one list. The first request is for ffmpeg, although the manifest names
  // whisper first, because archives are sorted by TOOL_NAMES.
  server.mishaps.push(drop, ignoreRange, wrongByte, gone);

  // Called while no tool is there yet and awaited only after the download, so the call itself has
  // to hold out until ffmpeg arrives.
  const run = runFfmpeg([]);
  await downloads.ensureTools();
  expect((await run).stdout).toBe('the downloaded one\n');
  // The space in "1.8.0 cuda" becomes an underscore, and a signed archive gets a suffix: two
  // archives of one tool lie side by side, and neither counts as an older version of the other.
  expect((await readdir(join(userData, 'tools'))).sort()).toEqual([
    '.partial',
    'ffmpeg-7.1',
    'whisper-1.8.0',
    'whisper-1.8.0_cuda-signed',
  ]);
  expect(await readdir(join(userData, 'tools', '.partial'))).toEqual([]);
  const failure = { tool: 'whisper', reason: 'unknown' };
  expect(trackUsageOnce).toHaveBeenLastCalledWith('tool_download_failed whisper', 'tool_download_failed', failure);

  const missing = pushed.map((status) => (status.state === 'ready' ? 'ready' : status.missing.join()));
  // A Set keeps the order of first appearance, so repeated progress folds into one entry per step.
  // Whisper is named once for its two archives, and stays until both are there.
  expect([...new Set(missing)]).toEqual(['ffmpeg,whisper', 'whisper', 'ready']);
  expect(pushed).toContainEqual(expect.objectContaining({ waiting: true, missing: ['ffmpeg', 'whisper'] }));
  expect(pushed).toContainEqual(expect.objectContaining({ waiting: false, problem: 'unknown' }));
  // The next round counts from zero again, with only what is still missing as its total, so
  // progress can be expected to rise only up to the first problem.
  const firstRound = pushed.slice(
    0,
    pushed.findIndex((status) => 'problem' in status),
  );
  const done = firstRound.map((status) => ('done' in status ? status.done : Number.NaN));
  expect(done).toEqual(done.toSorted((one, other) => one - other));
  expect(downloads.currentToolsStatus()).toEqual({ state: 'ready' });
  server.stop();
});

test('a file that has gone from its tool is fetched again', async () => {
  const archive = await pack('whisper/whisper-server', 'here');
  const { server, downloads, paths } = await offer([{ name: 'whisper', version: '1.8.0', archive }]);
  await downloads.ensureTools();
  const path = paths.whisperServerPath();
  await downloads.ensureToolFile('whisper', paths.WHISPER_SERVER_FILE);
  expect(server.requests).toHaveLength(1);
  // The marker of a complete download stays behind, so the tool still counts as ready; only the
  // look for the file itself finds the loss.
  await rm(path);
  await downloads.ensureToolFile('whisper', paths.WHISPER_SERVER_FILE);
  expect(await readFile(path, 'utf8')).toContain('here');
  expect(server.requests).toHaveLength(2);
  server.stop();
});

test('a wait ends with the signal of whoever waits, and at once for what no manifest names', async () => {
  const { server, downloads, paths } = await offer([
    { name: 'yt-dlp', version: '1', archive: await pack('yt-dlp', '') },
  ]);
  // No archive has this name, and `every` on an empty list is true: the wait is over before it
  // begins.
  await downloads.waitForTool('ffmpeg');
  expect(paths.ffmpegPath()).toBe('ffmpeg');
  const abort = new AbortController();
  const wait = downloads.waitForTool('yt-dlp', abort.signal);
  abort.abort(new Error('no longer needed'));
  await expect(wait).rejects.toThrow('no longer needed');
  await expect(downloads.waitForTool('yt-dlp', abort.signal)).rejects.toThrow('no longer needed');
  // Waiting alone fetches nothing: ensureTools was not called, so not even the folder was made.
  expect(existsSync(join(userData, 'tools'))).toBe(false);
  server.stop();
});

test("speech is heard by the system's program, and by our own where there is none", async () => {
  const { server, paths } = await offer([]);
  vi.stubEnv('PATH', userData);
  expect(paths.isOurOwn(paths.whisperServerPath())).toBe(true);
  // An empty file without the right to run is enough, since the search through PATH asks only
  // whether it exists.
  writeFileSync(join(userData, 'whisper-server'), '');
  expect(paths.whisperServerPath()).toBe(join(userData, 'whisper-server'));
  server.stop();
});
