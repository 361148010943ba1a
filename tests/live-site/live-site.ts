/*
 * Plays both sites and their streams from one local HTTP server. A request is noted, meets the
 * state of the line, is offered to the Twitch answers and then to the Kick ones, and what remains
 * is read as the path of a stream. Broadcasts are shared, mutable objects: a change to one shows
 * in the next answer that reads it.
 */
import { chmod, readFile, writeFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Film } from './film.ts';
import { type Broadcast, livePlaylist, masterPlaylist, segmentFile } from './playlists.ts';
import { answerKick, answerTwitch } from './site-answers.ts';

/** Twitch and Kick on this computer, with whatever streams a test puts on air. */
export interface LiveSite {
  readonly address: string;
  /** With these variables Strovia takes this for the sites. */
  readonly env: Readonly<Record<string, string>>;
  /** Who is on air, by channel. */
  readonly onAir: Map<string, Broadcast>;
  /** What has been asked for, as "GET /luna/720p30/12.ts". */
  readonly asked: string[];
  /** What every request meets, like a line that is cut. */
  line: Broadcast['line'];
  /**
   * Replaces the broadcast the channel had; the one returned is the one being served, so a test
   * can change it directly.
   */
  goLive(channel: string, qualities: Readonly<Record<string, Film>>, changes?: Partial<Broadcast>): Broadcast;
  close(): Promise<void>;
}

/** The folder takes the script that stands between Strovia and the real streamlink. */
export async function startLiveSite(folder: string): Promise<LiveSite> {
  const onAir: LiveSite['onAir'] = new Map();
  const asked: string[] = [];
  const server = createServer(async (request, response) => {
    asked.push(`${request.method} ${request.url}`);
    // The request is already noted, so one that gets no answer still shows in asked.
    if (site.line === 'silent') return;
    if (site.line === 'refusing') return void request.socket.destroy();
    const answered = (await answerTwitch(request, response, onAir)) || answerKick(request, response, site);
    if (!answered) await serveStream(request, response, onAir);
  });
  // Port 0 lets the system pick a free one, so several sites can run at once. The address, and the
  // script that contains it, can only be made after this.
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const streamlink = join(folder, 'streamlink-to-live-site');
  await writeFile(streamlink, streamlinkScript(address));
  await chmod(streamlink, 0o755);
  const site: LiveSite = {
    address,
    env: {
      STROVIA_STREAMLINK: streamlink,
      STROVIA_HELIX_URL: `${address}/helix`,
      STROVIA_TWITCH_GQL_URL: `${address}/gql`,
      STROVIA_TWITCH_VALIDATE_URL: `${address}/validate`,
      STROVIA_KICK_URL: `${address}/kick`,
    },
    onAir,
    asked,
    line: 'fine',
    goLive: (channel, qualities, changes) => {
      const broadcast = { ...plainBroadcast(), qualities, ...changes };
      onAir.set(channel, broadcast);
      return broadcast;
    },
    close: async () => {
      // Requests left hanging by a silent line would keep close from ever finishing, so their
      // connections are cut first.
      server.closeAllConnections();
      await new Promise((closed) => server.close(closed));
    },
  };
  return site;
}

/**
 * A function, so that each broadcast has its own arrays and starts an hour before it goes on air.
 */
const plainBroadcast = (): Omit<Broadcast, 'qualities'> => ({
  listed: 15,
  late: 500,
  clockAhead: 0,
  dated: true,
  advertisements: [],
  endedAt: null,
  slowness: 0,
  line: 'fine',
  lost: [],
  title: 'All night long',
  category: 'Just Chatting',
  viewers: 1234,
  startedAt: Date.now() - 3_600_000,
});

/** The real one, sent to this site; it says what the sites' own plugins say when nothing plays. */
const streamlinkScript = (address: string) => `#!/bin/sh
for page; do :; done
case "$page" in hls://*) ;; *) page="hls://${address}/\${page##*/}/master.m3u8" ;; esac
streamlink --json --http-timeout 10 "$page" | sed 's/Unable to open URL.*404[^"]*/No playable streams found on this URL/'
`;

async function serveStream({ url = '' }: IncomingMessage, response: ServerResponse, onAir: LiveSite['onAir']) {
  // "/luna/720p30/12.ts" gives luna, 720p30 and 12.ts; in "/luna/master.m3u8" the list's name
  // lands in quality.
  const [, channel = '', quality = '', file = ''] = decodeURIComponent(url.replace(/\?.*/, '')).split('/');
  const broadcast = onAir.get(channel);
  const film = broadcast?.qualities[quality];
  if (broadcast?.line === 'silent') return;
  if (!broadcast || broadcast.line === 'refusing') return void response.writeHead(broadcast ? 403 : 404).end();
  const isList = quality === 'master.m3u8' || file === 'index.m3u8';
  if (isList) response.setHeader('Content-Type', 'application/vnd.apple.mpegurl');
  // Comes before the check for a film, since this path names no quality.
  if (quality === 'master.m3u8') return void response.end(masterPlaylist(broadcast));
  if (!film) return void response.writeHead(404).end();
  if (isList) return void response.end(livePlaylist(broadcast, film));
  // Segment numbers grow with the clock while the film has 15 files: 47.ts is read from 2.ts. A
  // lost segment gives null and ends as 404, like a file that cannot be read.
  const name = file === 'init.mp4' ? file : segmentFile(broadcast, file);
  // Playlists have been answered above, so only segments and init.mp4 are delayed.
  if (broadcast.slowness) await sleep(broadcast.slowness);
  const bytes = name === null ? null : await readFile(join(film.folder, name)).catch(() => null);
  response.writeHead(bytes ? 200 : 404).end(bytes);
}
