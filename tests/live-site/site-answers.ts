/*
 * Answers HTTP requests the way Twitch and Kick would, from one shared map of the channels that
 * are on air. Both exported functions check the path first and give false, with the response
 * untouched, when a request is not theirs, so that a caller can try something else; otherwise send
 * writes the whole response and its true is passed on. Nothing here changes the map, so an answer
 * shows what is on air at the moment of the request.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { json } from 'node:stream/consumers';
import type { LiveSite } from './live-site.ts';

type OnAir = LiveSite['onAir'];

const send = (response: ServerResponse, value: unknown, status = 200) => {
  response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(value));
  return true;
};

const pictureOf = (channel: string) => `https://pictures.test/${channel}.png`;
const startOf = (at: number) => new Date(at).toISOString();

/** Every name is a channel, and those on air are live. */
export async function answerTwitch(request: IncomingMessage, response: ServerResponse, onAir: OnAir) {
  const { pathname, searchParams } = new URL(request.url ?? '', 'http://site.test');
  if (pathname === '/gql') {
    // Reading the body uses up the request's stream, so it can be done only once for each request.
    const { query } = (await json(request)) as { query: string };
    return send(response, { data: answerQuery(query, onAir) });
  }
  if (pathname === '/validate') {
    // A token counts by how it begins; a request without the header is refused as well.
    const refused = !request.headers.authorization?.startsWith('OAuth good');
    const user = { login: 'luna', user_id: '7', scopes: ['user:read:follows'] };
    return refused ? send(response, { status: 401 }, 401) : send(response, user);
  }
  if (!pathname.startsWith('/helix')) return false;
  if (!request.headers.authorization?.startsWith('Bearer good')) return send(response, { status: 401 }, 401);
  const logins = [...searchParams.getAll('user_login'), ...searchParams.getAll('login')];
  if (pathname === '/helix/users') {
    return send(response, { data: logins.map((login) => ({ login, profile_image_url: pictureOf(login) })) });
  }
  if (pathname === '/helix/streams') {
    // A channel that is off air is left out of the list instead of being marked as offline.
    const live = logins.flatMap((login) => {
      const stream = onAir.get(login);
      if (!stream) return [];
      const { viewers: viewer_count, title, category: game_name, startedAt } = stream;
      return [{ user_login: login, viewer_count, title, game_name, started_at: startOf(startedAt) }];
    });
    return send(response, { data: live.slice(0, Number(searchParams.get('first') ?? 20)) });
  }
  // Whatever else is asked under /helix gets this answer: everyone on air is followed.
  const followed = [...onAir.keys()].map((channel) => ({
    broadcaster_login: channel,
    broadcaster_name: channel.toUpperCase(),
    followed_at: '2026-01-01T00:00:00Z',
  }));
  return send(response, { data: followed, pagination: {} });
}

function answerQuery(query: string, onAir: OnAir) {
  const user = (login: string) => {
    const stream = onAir.get(login);
    // Off air, stream is undefined, and JSON.stringify then drops the key.
    return {
      login,
      displayName: login,
      profileImageURL: pictureOf(login),
      followers: { totalCount: 100 },
      stream: stream && {
        title: stream.title,
        viewersCount: stream.viewers,
        createdAt: startOf(stream.startedAt),
        game: { displayName: stream.category },
      },
      lastBroadcast: { startedAt: startOf(Date.now() - 86_400_000) },
    };
  };
  // The text of the query decides between a search and a lookup. An empty search text still counts
  // as a search, and matches every channel.
  const typed = /userQuery: "([^"]*)"/.exec(query)?.[1];
  if (typed !== undefined) {
    const found = [...onAir.keys()].filter((channel) => channel.includes(typed.toLowerCase()));
    return { searchFor: { channels: { items: found.map(user) } } };
  }
  // The list inside the query is read as JSON; a query without one gives no users.
  const logins: string[] = JSON.parse(/logins: (\[[^\]]*\])/.exec(query)?.[1] ?? '[]');
  return { users: logins.map(user) };
}

export function answerKick({ url = '' }: IncomingMessage, response: ServerResponse, { onAir, address }: LiveSite) {
  const [, site, , kind, slug = ''] = url.split('/');
  if (site !== 'kick') return false;
  // Under /kick/api/search there are no channels of its own.
  if (kind !== 'v2') return send(response, { channels: [] });
  // "/kick/api/v2/channels/ada" splits into "", "kick", "api", "v2", "channels" and "ada", so the
  // name is part 5. In a path that is one part shorter, the slug is the name.
  const channel = url.split('/')[5] ?? slug;
  const stream = onAir.get(channel);
  return send(response, {
    user: { username: channel, profile_pic: pictureOf(channel) },
    playback_url: `${address}/${channel}/master.m3u8`,
    livestream: stream
      ? {
          viewer_count: stream.viewers,
          session_title: stream.title,
          categories: [{ name: stream.category }],
          created_at: startOf(stream.startedAt),
        }
      : null,
  });
}
