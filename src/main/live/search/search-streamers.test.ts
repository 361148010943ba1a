import { afterEach, expect, test, vi } from 'vitest';
import { searchStreamers } from './search-streamers.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const onTwitch = (login: string, displayName: string, totalCount: number, stream: object | null = null) => ({
  login,
  displayName,
  profileImageURL: '',
  followers: { totalCount },
  stream,
});
const onKick = (slug: string, followersCount: number, isLive = false) => ({
  slug,
  user: { username: slug, profilePic: 'https://pictures.test/k.png' },
  followersCount,
  isLive,
});

function answer({ twitch, kick }: { twitch: object; kick: object }) {
  vi.stubGlobal('fetch', async (address: string) => Response.json(address.includes('/api/search') ? kick : twitch));
}
const twitchAnswer = (...items: object[]) => ({ data: { searchFor: { channels: { items } } } });

test('the name that was typed comes first on whichever site, then whoever has more followers', async () => {
  answer({
    twitch: twitchAnswer(
      onTwitch('lunalight', 'LunaLight', 1_000_000, {}),
      onTwitch('xluna', 'Luna Fan', 0),
      onTwitch('theluna', '', 5),
      { login: '' },
    ),
    kick: { channels: [onKick('Luna', 3, true), onKick('moonluna', 0), onKick('aluna', 0)] },
  });
  const found = await searchStreamers(' Luna ');
  expect(found.map(({ platform, channel }) => `${platform} ${channel}`)).toEqual([
    'kick luna',
    'twitch lunalight',
    'twitch xluna',
    'twitch theluna',
    'kick moonluna',
    'kick aluna',
  ]);
  expect(found[0]).toMatchObject({ name: 'Luna', avatarUrl: 'https://pictures.test/k.png', followers: 3, live: true });
  expect(found[3]).toMatchObject({ name: 'theluna', avatarUrl: null, live: false });
  expect((await searchStreamers('luna fan'))[0]).toMatchObject({ channel: 'xluna' });
});

test('a site that answers something else is left out, and a single letter asks nobody', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  answer({ twitch: { errors: [] }, kick: { channels: [onKick('luna', 3)] } });
  expect(await searchStreamers('luna')).toHaveLength(1);
  expect(warn).toHaveBeenCalledWith('[search]', expect.any(Error));
  vi.stubGlobal('fetch', () => expect.unreachable());
  expect(await searchStreamers(' l ')).toEqual([]);
});
