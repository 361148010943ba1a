/*
 * Runs an HTTP server on the local machine that plays a video site, and writes a script that tests
 * use as yt-dlp and that asks this server first. A look-up answers with media addresses that hold
 * the current turn and the VOD's place in the map; requests for media are checked against both,
 * then answered from the film's one minute with its times moved on. Tests steer it through the
 * fields of the returned site, which the server reads while it answers. Segments and plain files
 * share one speed limit, as on a single line.
 */
import { chmod, readFile, writeFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { setTimeout as sleep } from 'node:timers/promises';
import { BROWSER_USER_AGENT } from '../../src/main/core/browser-user-agent.ts';
import { movedSegment } from './moved-segment.ts';
import { lookUpLines, playlistOf, type SiteVod, segmentPlace } from './site-vod.ts';

/** A site with past broadcasts, and the yt-dlp that looks them up there. */
export interface VodSite {
  readonly address: string;
  readonly env: Readonly<Record<'STROVIA_YTDLP' | 'STROVIA_TWITCH_GQL_URL', string>>;
  /** By their pages, as yt-dlp is given them. */
  readonly vods: Map<string, SiteVod>;
  /** What has been asked for since a test looked, as "180/together/12.ts". */
  readonly asked: string[];
  /** How many bytes of media it has sent; tests set it back. */
  sent: number;
  /** How fast the line is, in Mbit/s (0: no limit) and ms. */
  line: { rate: number; latency: number };
  /** Whether anybody gets through to it. */
  isReachable: boolean;
  /** From now on only addresses work that are looked up anew. */
  expire(): void;
  add(page: string, vod: Pick<SiteVod, 'films'> & Partial<SiteVod>): SiteVod;
  close(): Promise<void>;
}

/** The folder takes the script that stands for yt-dlp. */
export async function startVodSite(folder: string): Promise<VodSite> {
  // Part of each media address; a request with another turn gets 403, as if its address had
  // expired.
  let turn = 0;
  // A failure while answering, such as a file that can't be read, cuts that connection, and the
  // server runs on.
  const server = createServer((request, response) => void answer(request, response).catch(() => response.destroy()));
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const ytDlp = join(folder, 'yt-dlp-to-vod-site');
  await writeFile(ytDlp, ytDlpScript(address));
  await chmod(ytDlp, 0o755);

  const site: VodSite = {
    address,
    env: { STROVIA_YTDLP: ytDlp, STROVIA_TWITCH_GQL_URL: `${address}/gql` },
    vods: new Map(),
    asked: [],
    sent: 0,
    line: { rate: 0, latency: 0 },
    isReachable: true,
    expire: () => {
      turn += 1;
    },
    // The caller gets the very object that the server reads, so a later change of its seconds
    // shows in the next playlist. Adding a page again keeps its place in the map, and with it its
    // addresses.
    add: (page, changes) => {
      const vod = { ...plainVod(), ...changes } as SiteVod;
      site.vods.set(page, vod);
      return vod;
    },
    close: async () => {
      // Open connections would keep close waiting, so they are cut first.
      server.closeAllConnections();
      await new Promise((closed) => server.close(closed));
    },
  };

  async function answer(request: IncomingMessage, response: ServerResponse) {
    if (!site.isReachable) return void request.socket.destroy();
    const { pathname, searchParams } = new URL(request.url ?? '', address);
    if (pathname === '/look-up') return lookUp(searchParams, response);
    if (pathname === '/gql') {
      const { variables } = (await json(request)) as { variables?: { id: string } };
      const video = site.vods.get(`https://www.twitch.tv/videos/${variables?.id}`)?.twitch ?? null;
      return void response.end(JSON.stringify({ data: { video, users: [] } }));
    }
    // For example /0/2/180/together/12.ts: turn, place in the map, height, stream and file.
    // Numbered pieces have no file and come with sq in the query.
    const [, at = '', place = '', height = '', stream = '', file = ''] = pathname.split('/');
    const vod = [...site.vods.values()][Number(place)];
    await sleep(site.line.latency);
    // A place without a VOD is 404, a stale turn 403. Refused requests don't get into the asked
    // list, since it is written further down.
    if (!vod || at !== `${turn}`) return void response.writeHead(vod ? 403 : 404).end();
    if (vod.picky && request.headers['user-agent'] === BROWSER_USER_AGENT) return void response.writeHead(403).end();
    const film = vod.films.find((each) => `${each.height}` === height);
    if (!film) return void response.writeHead(404).end();
    site.asked.push([height, stream, searchParams.get('sq') ?? file].filter(Boolean).join('/'));
    if (file.endsWith('.m3u8')) return void response.end(playlistOf(vod, stream));
    if (stream === 'sheet.jpg') return void response.end(await readFile(join(film.folder, stream)));
    if (stream.endsWith('.mp4')) return sendFile(await readFile(join(film.folder, stream)), request, response);
    // The number in sq or in the file's name counts from the start of the broadcast. Segment 731
    // is the film's file 5 moved on by 7260 seconds, so it begins at 7310.
    const segment = segmentPlace(stream, Number.parseInt(searchParams.get('sq') ?? file, 10));
    const name = `${segment.file}.${stream.endsWith('pieces') ? 'm4s' : 'ts'}`;
    await send(movedSegment(await readFile(join(film.folder, stream, name)), segment.later), response);
  }

  function lookUp(query: URLSearchParams, response: ServerResponse) {
    const page = query.get('page') ?? '';
    const vod = site.vods.get(page);
    const refusal = vod ? vod.refusal : `Unsupported URL: ${page}`;
    if (!vod || refusal) return void response.writeHead(400).end(`ERROR: ${refusal}\n`);
    if (query.has('comments')) return void response.end(JSON.stringify(vod.comments));
    response.end(`${lookUpLines(vod, `${address}/${turn}/${[...site.vods.keys()].indexOf(page)}`)}\n`);
  }

  async function sendFile(bytes: Buffer, { headers }: IncomingMessage, response: ServerResponse) {
    // An open range such as bytes=500- leaves the end empty and runs to the last byte; an end
    // beyond the file is drawn back to it.
    const [, from = '0', to] = /bytes=(\d+)-(\d*)/.exec(headers.range ?? '') ?? [];
    const end = Math.min(to ? Number(to) : bytes.length - 1, bytes.length - 1);
    response.setHeader('Accept-Ranges', 'bytes').setHeader('Content-Type', 'video/mp4');
    if (headers.range) {
      response.writeHead(206, { 'Content-Range': `bytes ${from}-${end}/${bytes.length}` });
    }
    await send(bytes.subarray(Number(from), end + 1), response);
  }

  /** When the line has room again. All answers share it. */
  let free = 0;

  async function send(bytes: Buffer, response: ServerResponse) {
    // A range answer has its head written already, and setting a header after that throws.
    if (!response.headersSent) response.setHeader('Content-Length', bytes.length);
    site.sent += bytes.length;
    // One Mbit/s is 125 bytes per ms, so at a rate of 0.2 a full chunk takes about 2.6 seconds.
    const perMs = site.line.rate * 125;
    if (perMs === 0) return void response.end(bytes);
    for (let at = 0; at < bytes.length && !response.destroyed; at += CHUNK) {
      const chunk = bytes.subarray(at, at + CHUNK);
      // Each chunk books its time behind the last one booked, whichever answer that was for.
      // Starting no earlier than now keeps an idle line from saving up time for a burst.
      free = Math.max(free, performance.now()) + chunk.length / perMs;
      // Short waits last longer than they should.
      if (free - performance.now() > 5) await sleep(free - performance.now());
      // An outage also cuts answers that are under way, at their next chunk.
      if (!site.isReachable) return void response.destroy();
      response.write(chunk);
    }
    response.end();
  }

  return site;
}

const CHUNK = 64 * 1024;

const plainVod = (): Omit<SiteVod, 'films'> => ({
  form: 'together',
  seconds: 6 * 3600,
  growing: false,
  listedSeconds: 10,
  picky: false,
  pictured: true,
  refusal: null,
  facts: {},
  twitch: null,
  comments: [],
});

/** Looks VODs up on the site; for everything else the real yt-dlp gets an address of the site that it understands. */
const ytDlpScript = (address: string) => `#!/usr/bin/env node
const { spawnSync } = require('node:child_process');
const args = process.argv.slice(2);
const comments = args.includes('--write-comments') ? '&comments' : '';
fetch('${address}/look-up?page=' + encodeURIComponent(args.at(-1)) + comments).then(async (answer) => {
  const text = await answer.text();
  if (!answer.ok || args.includes('-O')) {
    process.exitCode = answer.ok ? 0 : 1;
    return (answer.ok ? process.stdout : process.stderr).write(text);
  }
  const formats = JSON.parse(text.split('\\n')[1]);
  const run = spawnSync('yt-dlp', [...args.slice(0, -1), formats.at(-1).url], { stdio: 'inherit' });
  process.exitCode = run.status;
}, () => {
  process.exitCode = 1;
  process.stderr.write('ERROR: [site] 1: Unable to download webpage: <urlopen error [Errno 111] Connection refused>');
});
`;
