import { askForText } from './cookie-session.ts';
import type { FollowUps } from './post.ts';
import { listAt, parseJson, reach, textAt } from './read-json.ts';
import { SITE_BASES } from './site-keys.ts';

type Wanted = NonNullable<FollowUps['coverOf']>;

interface FoundSong {
  song: string;
  artist: string;
  cover: string | null;
}

const ask = async (path: string, query: Record<string, string>) =>
  parseJson(await askForText(`${SITE_BASES.music()}${path}?${new URLSearchParams(query)}`));

export const songById = async (id: string) => pickSong(await ask('/lookup', { id, entity: 'song' }));

export const findSong = async (wanted: Wanted) => {
  const term = `${wanted.song} ${wanted.artist}`.trim();
  return pickSong(await ask('/search', { term, entity: 'song', limit: '10' }), wanted);
};

/** The first song of an answer, or the first that is the wanted one. */
function pickSong(answer: unknown, wanted?: Wanted): FoundSong | undefined {
  const songs = listAt(answer, 'results').filter((result) => reach(result, 'kind') === 'song');
  const found = songs.find((song) => !wanted || isWanted(song, wanted));
  const song = textAt(found, 'trackName');
  if (!song) return undefined;
  const cover = textAt(found, 'artworkUrl100').replace(/\/\d+x\d+bb\./, '/600x600bb.');
  return { song, artist: textAt(found, 'artistName'), cover: cover || null };
}

function isWanted(found: unknown, { song, artist }: Wanted): boolean {
  if (songMatchKey(textAt(found, 'trackName')) !== songMatchKey(song)) return false;
  const [asked, given] = [songMatchKey(artist), songMatchKey(textAt(found, 'artistName'))];
  return asked === '' || asked.includes(given) || given.includes(asked);
}

/** What is left of a title when guests, versions and signs don't count. */
const songMatchKey = (text: string) =>
  text
    .toLowerCase()
    .replace(/\([^)]*\)|\[[^\]]*\]/g, '')
    .replace(/\b(feat|ft)\..*$/s, '')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
