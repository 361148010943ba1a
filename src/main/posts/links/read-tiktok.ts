/*
 * Reads a TikTok post from the JSON that its web page carries in a script element. A link without
 * an id is first followed until its address names a post, because the page is asked for by the
 * full address. The page's status then decides between a refusal and a post, and the sound decides
 * whether a song is named at once or left to a follow-up by its number.
 */
import { overlayLink, type PostLink } from '../../../shared/links/post-link.ts';
import { askForText, overlayLinkFetch } from './cookie-session.ts';
import { type PostRead, UNREAD_POST } from './post.ts';
import { countOrNothing, listAt, reach, scriptJsonById, textAt } from './read-json.ts';
import { LINK_PREVIEW_USER_AGENT, POST_PAGE_HEADERS, SITE_BASES } from './site-keys.ts';

export async function readTiktokPost(link: PostLink): Promise<PostRead> {
  // Only a link without an id costs the extra request.
  const post = link.id ? link : await followShortLink(link);
  if (!post) return { ok: false, problem: 'notFound' };
  return readTiktokPage(await askForText(onBase(post.url), { headers: POST_PAGE_HEADERS }));
}

/**
 * Keeps path and query but swaps the host for the configured base; a fragment is dropped.
 */
function onBase(address: string) {
  const { pathname, search } = new URL(address);
  return SITE_BASES.tiktok() + pathname + search;
}

/**
 * Null unless the address is a TikTok link that already has its id, which is what ends the
 * following of a short link.
 */
const postAt = (address: string) => {
  const link = overlayLink(address);
  return link?.site === 'tiktok' && link.id ? link : null;
};

async function followShortLink({ url }: PostLink): Promise<PostLink | null> {
  // A short link may live on another host than the base, so at the real site it is asked at its
  // own address. With another base, the request goes there instead.
  const isRealSite = SITE_BASES.tiktok().startsWith('https://www.tiktok.com');
  const { address } = await overlayLinkFetch(isRealSite ? url : onBase(url), {
    method: 'HEAD',
    headers: { 'User-Agent': LINK_PREVIEW_USER_AGENT },
    isThere: (next) => postAt(next) !== null,
  });
  // Checked once more, since the last address reached may still not be a post's.
  return postAt(address);
}

/**
 * Statuses answered as 'private'; another one that isn't 0 ends as 'notFound'.
 */
const PRIVATE = [10204, 10222];

function readTiktokPage(page: string): PostRead {
  const data = scriptJsonById(page, '__UNIVERSAL_DATA_FOR_REHYDRATION__');
  const detail = reach(data, '__DEFAULT_SCOPE__', 'webapp.video-detail');
  // Without this part the page wasn't understood, which says nothing about the post; 'unread' lets
  // the caller try another way.
  if (!detail) return UNREAD_POST;
  // A missing status counts as 0, so the item itself then decides.
  const status = reach(detail, 'statusCode') ?? 0;
  if (PRIVATE.includes(Number(status))) return { ok: false, problem: 'private' };
  const item = reach(detail, 'itemInfo', 'itemStruct');
  if (typeof item !== 'object' || item === null || status !== 0) return { ok: false, problem: 'notFound' };

  // One set is taken whole: a count missing from statsV2 isn't looked up in stats.
  const counts = reach(item, 'statsV2') ?? reach(item, 'stats');
  const music = reach(item, 'music');
  const songId = songIdOf(item);
  // A sound without a title is treated as original too, as there is no song to name.
  const isOriginal = reach(music, 'original') === true || !textAt(music, 'title');
  // An original sound has a cover to show only when it holds a numbered song; that number then
  // goes into the follow-ups.
  const hasCover = !isOriginal || songId !== undefined;
  return {
    ok: true,
    post: {
      details: {
        handle: textAt(item, 'author', 'uniqueId'),
        name: textAt(item, 'author', 'nickname') || textAt(item, 'author', 'uniqueId'),
        caption: textAt(item, 'desc'),
        likes: countOrNothing(reach(counts, 'diggCount')),
        comments: countOrNothing(reach(counts, 'commentCount')),
        shares: countOrNothing(reach(counts, 'shareCount')),
        saves: countOrNothing(reach(counts, 'collectCount')),
        reposts: countOrNothing(reach(counts, 'repostCount')),
        verified: reach(item, 'author', 'verified') === true,
        contains: false,
        hideLikes: false,
        searchText: suggestedSearch(item),
        song: isOriginal ? '' : textAt(music, 'title'),
        artist: isOriginal ? '' : textAt(music, 'authorName'),
      },
      picture: textAt(item, 'author', 'avatarLarger') || textAt(item, 'author', 'avatarMedium') || null,
      soundPicture: (hasCover && textAt(music, 'coverLarge')) || null,
      more: isOriginal && songId ? { appleSong: songId } : {},
    },
  };
}

function suggestedSearch(item: unknown): string | undefined {
  const last = listAt(item, 'suggestedWords').at(-1);
  return typeof last === 'string' ? last : undefined;
}

/** Of the song that the sound holds, at the music service whose number is 1. */
function songIdOf(item: unknown): string | undefined {
  const songs = listAt(item, 'music', 'tt2dsp', 'tt_to_dsp_song_infos');
  // A missing SongId becomes the text "undefined", which the test for digits below turns away.
  const ids = songs.filter((song) => reach(song, 'Platform') === 1).map((song) => String(reach(song, 'SongId')));
  return ids.find((id) => /^\d+$/.test(id));
}
