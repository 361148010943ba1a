/*
 * Drives the update module against a local HTTP server, with lists signed by a key pair made for
 * this run and shell scripts as builds. release() changes what the server offers, start() loads
 * the module afresh and runs its first check, and check() repeats that check in the same module
 * instance. What is on disk, which paths are chosen and what was requested then show the outcome.
 */
import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { mkdtempSync } from 'node:fs';
import { readdir, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startStandInDownloads, treatments } from './stand-in-downloads.ts';

vi.mock('../core/translate.ts', async () => {
  const { translator } = await import('../../shared/words/translator.ts');
  return { translate: translator('en') };
});

const { privateKey, publicKey } = generateKeyPairSync('ed25519');
const key = publicKey.export({ format: 'der', type: 'spki' }).toString('base64');

/**
 * The server is handed this same object, so a build that release() adds after the start is served
 * as well.
 */
const files: Record<string, Buffer> = {};
let server: Awaited<ReturnType<typeof startStandInDownloads>>;
let folder: string;
let warnings: unknown[][];

beforeEach(async () => {
  warnings = [];
  vi.spyOn(console, 'warn').mockImplementation((...words) => warnings.push(words));
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const userData = mkdtempSync(join(tmpdir(), 'yt-dlp-'));
  folder = join(userData, 'ytdlp-updates');
  server = await startStandInDownloads(files);
  // Set before start() imports the module, since that works out its folder while it loads.
  vi.stubEnv('STROVIA_USER_DATA', userData);
  vi.stubEnv('STROVIA_YTDLP_LIST_URL', `${server.address}/ytdlp/latest.json`);
  vi.stubEnv('STROVIA_YTDLP_LIST_KEY', key);
});
afterEach(() => {
  server.stop();
  vi.unstubAllEnvs();
});

/** Puts a build and the list that names it on the server. */
function release(version: string, script: string) {
  // The script's exit code decides whether the build passes the trial run with --version.
  const build = Buffer.from(`#!/bin/sh\n${script}\n`);
  files[`/ytdlp/${version}/yt-dlp_here`] = build;
  const sha256 = createHash('sha256').update(build).digest('hex');
  const here = { file: 'yt-dlp_here', bytes: build.length, sha256 };
  const ytdlp = { version, files: { [`${process.platform}-${process.arch}`]: here } };
  const signed = JSON.stringify({ version: 1, publishedAt: '2026-01-01', ytdlp });
  // The signature covers the exact text of the inner JSON, which therefore travels as a string
  // within the outer one.
  const signature = sign(null, Buffer.from(signed), privateKey).toString('base64');
  files['/ytdlp/latest.json'] = Buffer.from(JSON.stringify({ signed, signature }));
}

/** As Strovia finds it after a start: with what earlier runs stored. */
async function start() {
  // The state and the refused versions live in module variables; a fresh import forgets them, so
  // that just the files on disk carry over.
  vi.resetModules();
  const updates = await import('./yt-dlp-updates.ts');
  await updates.startYtDlpUpdates();
  const check = () => updates.checkYtDlpList(`${server.address}/ytdlp/latest.json`, key);
  return { ...updates, check };
}

test('a newer build takes over once it has run, and the one before stays for links that it fails on', async () => {
  release('2026.01.01', 'exit 0');
  const { check, ytDlpPath, ytDlpFallback } = await start();
  expect(ytDlpPath()).toBe(join(folder, '2026.01.01', 'yt-dlp'));
  expect(ytDlpFallback()).toEqual({ command: 'yt-dlp', from: '2026.01.01', to: 'came-with-strovia' });

  release('2026.02.01', 'exit 0');
  await check();
  const previous = join(folder, '2026.01.01', 'yt-dlp');
  expect(ytDlpFallback()).toEqual({ command: previous, from: '2026.02.01', to: '2026.01.01' });

  release('2026.03.01', 'exit 0');
  await check();
  // The third build makes the second one the previous, and the first, named by neither field, is
  // deleted.
  expect((await readdir(folder)).sort()).toEqual(['2026.02.01', '2026.03.01', 'state.json']);
  const later = await start();
  expect(later.ytDlpPath()).toBe(join(folder, '2026.03.01', 'yt-dlp'));
  // With the current file gone, the stored state still names it, but the path falls back to the
  // shipped build, and no other is left to fall back to.
  await rm(later.ytDlpPath());
  expect([later.ytDlpPath(), later.ytDlpFallback()]).toEqual(['yt-dlp', null]);
  expect(warnings).toEqual([]);
});

test('a build that does not run is tried once, one that did not arrive again', async () => {
  release('2026.01.01', 'exit 1');
  const { check, ytDlpPath } = await start();
  await check();
  // The second check reads the list again but stops at the refused version, before any download.
  expect(server.requests.filter((path) => path.endsWith('yt-dlp_here'))).toHaveLength(1);
  expect(String(warnings[0]?.[1])).toContain("it didn't run (exit 1)");
  expect(await readdir(folder)).toEqual([]);

  release('2026.01.02', 'exit 0');
  vi.stubEnv('STROVIA_DOWNLOAD_RETRY_MS', '1');
  const { busy } = treatments;
  // The first answer serves the list as usual, so the busy ones meet the request for the build and
  // its retries. Such a failure doesn't refuse the version, and the next check installs it.
  server.mishaps.push((answer, file) => answer.end(file), busy, busy, busy, busy, busy);
  await check();
  expect(ytDlpPath()).toBe('yt-dlp');
  await check();
  expect(ytDlpPath()).toContain('2026.01.02');
});

test('a list that was changed after it was signed counts for nothing', async () => {
  release('2026.01.01', 'exit 0');
  // The text stays valid JSON with its old signature, so it is the signature check that must
  // reject it.
  files['/ytdlp/latest.json'] = Buffer.from(String(files['/ytdlp/latest.json']).replace('2026.01.01', '2026.01.02'));
  const { ytDlpPath } = await start();
  expect(ytDlpPath()).toBe('yt-dlp');
  expect(server.requests).toEqual(['/ytdlp/latest.json']);
  expect(warnings).toEqual([["[yt-dlp] the list isn't one Strovia signed; ignoring it"]]);
});
