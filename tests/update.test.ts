import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { startStandInDownloads } from '../src/main/tools/stand-in-downloads.ts';
import { freshUserData, runMain, testScreen } from './strovia.ts';

test('an AppImage that may no longer be used fetches the next one, and comes back as that', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'appimage-'));
  const appImage = join(folder, 'Strovia.AppImage');
  writeFileSync(appImage, 'the old version');
  const next = Buffer.from(`#!/bin/sh\necho started > '${folder}/started'\n`);
  const digest = createHash('sha512').update(next).digest();
  const { publicKey, privateKey } = generateKeyPairSync('ed25519');
  const feed = `version: 9.1.0
requiredVersion: 9.0.0
files:
  - url: Strovia-9.1.0.AppImage
    sha512: ${digest.toString('base64')}
    signature: ${sign(null, digest, privateKey).toString('base64')}
    size: ${next.length}
`;
  const server = await startStandInDownloads({
    '/latest-linux.yml': Buffer.from(feed),
    '/Strovia-9.1.0.AppImage': next,
  });
  onTestFinished(server.stop);

  const { ended } = runMain([], {
    ...process.env,
    DISPLAY: (await testScreen()).display,
    STROVIA_USER_DATA: await freshUserData(),
    STROVIA_BENCHMARK: 'off',
    STROVIA_UPDATES: 'on',
    STROVIA_UPDATE_URL: server.address,
    STROVIA_UPDATE_KEY: publicKey.export({ type: 'spki', format: 'der' }).toString('base64'),
    APPIMAGE: appImage,
  });
  expect(await ended).toBe(0);
  await expect.poll(() => readFileSync(join(folder, 'started'), 'utf8')).toBe('started\n');
  expect(readFileSync(appImage)).toEqual(next);
});
