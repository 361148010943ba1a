/*
 * Reads an Instagram post the way a visitor who isn't signed in would. Three requests follow one
 * another: the front page gives a token, the second asks for a ruling on the post, and the third
 * sends the GraphQL query with that token. The post comes from the third answer; the ruling is
 * read only when that answer holds no post, to tell why. A request that fails rejects the whole
 * reading, which the caller has to catch.
 */
import type { PostLink } from '../../../shared/links/post-link.ts';
import { askForText, cookieOf } from './cookie-session.ts';
import type { PostRead } from './post.ts';
import { countOrNothing, parseJson, reach, scriptJsonById, textAt } from './read-json.ts';
import { INSTAGRAM_POST_QUERY, INSTAGRAM_WEB_HEADERS, POST_PAGE_HEADERS, SITE_BASES } from './site-keys.ts';

/** Codes of private posts carry a key of that length after their own. */
const KEY_LENGTH = 28;
/**
 * The position of a letter is its value, from A as 0 to _ as 63, so the order must not change.
 */
const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** The number behind a post's code, which is written in base 64. */
function mediaIdFromShortcode(code: string): string {
  // A code of 39 characters keeps its first 11; one of 28 or fewer is taken whole.
  const own = code.length > KEY_LENGTH ? code.slice(0, -KEY_LENGTH) : code;
  // "BA" gives 1 × 64 + 0 = 64. BigInt is needed because eleven letters go beyond the whole
  // numbers that a plain number holds exactly. A letter outside the alphabet counts as 0.
  return String([...own].reduce((id, letter) => id * 64n + BigInt(Math.max(0, ALPHABET.indexOf(letter))), 0n));
}

export async function readInstagramPost({ id, url }: PostLink): Promise<PostRead> {
  const code = id ?? '';
  const mediaId = mediaIdFromShortcode(code);
  const base = SITE_BASES.instagram();
  // An Origin header carries scheme and host only, so any path of the base is left out.
  const { origin } = new URL(base);
  const token = lsdToken(await askForText(`${base}/`, { headers: POST_PAGE_HEADERS }));
  const headers = { ...INSTAGRAM_WEB_HEADERS, Origin: origin };
  const ruling = await askForText(
    `${base}/api/v1/web/get_ruling_for_content/?content_type=MEDIA&target_id=${mediaId}`,
    { headers },
  );
  // Read this late so that a cookie from the two requests before can still count.
  const csrf = cookieOf(base, 'csrftoken');
  // An empty token or cookie leaves its header out altogether, while the form's lsd field is sent
  // even when empty.
  const answer = await askForText(`${base}/api/graphql`, {
    method: 'POST',
    headers: {
      ...headers,
      'X-FB-Friendly-Name': INSTAGRAM_POST_QUERY.name,
      'X-Requested-With': 'XMLHttpRequest',
      Referer: url,
      ...(csrf && { 'X-CSRFToken': csrf }),
      ...(token && { 'X-FB-LSD': token }),
    },
    body: new URLSearchParams({
      lsd: token,
      fb_api_caller_class: 'RelayModern',
      fb_api_req_friendly_name: INSTAGRAM_POST_QUERY.name,
      server_timestamps: 'true',
      variables: JSON.stringify({ media_id: mediaId }),
      doc_id: INSTAGRAM_POST_QUERY.documentId,
    }),
  });
  return readInstagramAnswer(answer, ruling, code);
}

/** What the page's own requests prove themselves with. */
const lsdToken = (page: string): string =>
  textAt(scriptJsonById(page, '__eqmc'), 'l') || (/\["LSD",\s*\[\],\s*\{"token":\s*"([^"]+)"/.exec(page)?.[1] ?? '');

function readInstagramAnswer(answer: string, ruling: string, code: string): PostRead {
  const post = reach(parseJson(answer), 'data', 'xig_polaris_media', 'if_not_gated_logged_out');
  // A path that breaks off gives undefined, so a changed answer and a withheld post both end here.
  if (typeof post !== 'object' || post === null) return { ok: false, problem: refusalOf(ruling, code) };
  const handle = textAt(post, 'user', 'username');
  const asset = reach(post, 'clips_metadata', 'music_info', 'music_asset_info');
  const song = textAt(asset, 'title');
  // Without a title the artist is empty too, so an artist never stands without a song.
  const artist = song && textAt(asset, 'display_artist');
  return {
    ok: true,
    post: {
      details: {
        handle,
        name: textAt(post, 'user', 'full_name') || handle,
        caption: textAt(post, 'caption', 'text'),
        likes: countOrNothing(reach(post, 'like_count')),
        comments: countOrNothing(reach(post, 'comment_count')),
        hideLikes: reach(post, 'like_and_view_counts_disabled') === true,
        verified: reach(post, 'user', 'is_verified') === true,
        song,
        artist,
        contains: false,
      },
      picture: textAt(post, 'user', 'profile_pic_url') || null,
      soundPicture: null,
      more: song ? { coverOf: { song, artist } } : {},
    },
  };
}

function refusalOf(ruling: string, code: string): 'private' | 'notFound' | 'unread' {
  const read = parseJson(ruling);
  const words = `${textAt(read, 'title')} ${textAt(read, 'description')}`;
  // Tested before the words for missing posts, so a text with both counts as private. The length
  // of the code decides even when the ruling couldn't be parsed.
  if (/restricted|private/i.test(words) || code.length > KEY_LENGTH) return 'private';
  return /not available|isn['’]t available|removed|deleted/i.test(words) ? 'notFound' : 'unread';
}
