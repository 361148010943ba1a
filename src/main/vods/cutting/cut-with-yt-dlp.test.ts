import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { makeColourVideo } from '../../../../tests/made-media.ts';
import type { OpenVod } from '../open/open-vods.ts';
import { cutWithYtDlp } from './cut-with-yt-dlp.ts';

test('a clip comes from its site, whatever address the site names', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-cut-'));
  const film = join(folder, 'private.mp4');
  await makeColourVideo(film, ['red'], { seconds: 3, tone: 440 });
  const list = `#EXTM3U
#EXT-X-STREAM-INF:BANDWIDTH=100000,CODECS="avc1.64001f,mp4a.40.2",RESOLUTION=320x180
file://${film}
`;
  const server = createServer((_, response) => response.end(list));
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  onTestFinished(() => {
    server.close();
    rmSync(folder, { recursive: true });
  });
  const page = `http://127.0.0.1:${(server.address() as AddressInfo).port}/vod.m3u8`;
  const vod = { link: { platform: 'web' }, page } as OpenVod;
  const output = join(folder, 'output.mp4');
  const options = { folder, signal: AbortSignal.timeout(60_000), onProgress: () => {} };
  await expect(cutWithYtDlp(vod, { from: 0, to: 2 }, output, options)).rejects.toThrow();
  expect(existsSync(output)).toBe(false);
});
