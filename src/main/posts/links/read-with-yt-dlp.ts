/*
 * Has yt-dlp read a post and translates its output into the same shape that the sites' readers
 * give. The tool gets a limited time to become ready and another to answer, and no failure here is
 * thrown: a missing tool, a timeout or unreadable output all end in 'unread'. On success one line
 * of JSON is read; otherwise the last line of the error output names the problem. Pictures and
 * follow-ups stay empty.
 */
import { YTDLP_BASE_ARGS } from '../../../shared/links/look-ups/link-info.ts';
import type { PostLink } from '../../../shared/links/post-link.ts';
import { runYtDlp } from '../../tools/run-yt-dlp.ts';
import { waitForTool } from '../../tools/tool-downloads.ts';
import { type PostRead, UNREAD_POST } from './post.ts';
import { countOrNothing, listAt, parseJson, reach, textAt } from './read-json.ts';

const READY_WAIT_MS = 10_000;
const POST_INFO_MS = 60_000;

const FIELDS = [
  ...['channel', 'uploader', 'uploader_id', 'channel_is_verified', 'title', 'description', 'like_count'],
  ...['comment_count', 'repost_count', 'save_count', 'track', 'artists'],
];

/**
 * The -O template prints just the listed fields as JSON on one line. The -- ends the options, so
 * an address that begins with a dash can't be taken for one.
 */
const ytDlpPostArgs = (url: string) => [
  ...YTDLP_BASE_ARGS,
  ...['--no-playlist', '--no-warnings', '--skip-download'],
  ...['-O', `%(.{${FIELDS.join(',')}})j`, '--', url],
];

/** Reads a post whose page says nothing to us any more. */
export async function postViaYtDlp({ site, url }: PostLink): Promise<PostRead> {
  try {
    // Rejects when the tool isn't ready in time, which counts as an unread post.
    await waitForTool('yt-dlp', AbortSignal.timeout(READY_WAIT_MS));
  } catch {
    return UNREAD_POST;
  }
  try {
    const options = { timeoutMs: POST_INFO_MS, youtube: site === 'youtube' };
    const { code, stdout, stderr } = await runYtDlp(ytDlpPostArgs(url), options);
    // Only the first line is parsed; empty output fails to parse and becomes 'unread'.
    if (code === 0) return readYtDlpPost(stdout.split('\n')[0] ?? '', site);
    return { ok: false, problem: ytDlpProblem(stderr) };
  } catch (error) {
    console.warn('[overlay-link] yt-dlp:', error);
    return UNREAD_POST;
  }
}

/** Under what yt-dlp files each site's handle and name. */
const OWNER = {
  youtube: { handle: 'uploader_id', name: 'channel' },
  tiktok: { handle: 'uploader', name: 'channel' },
  instagram: { handle: 'channel', name: 'uploader' },
} as const;

function readYtDlpPost(line: string, site: PostLink['site']): PostRead {
  const info = parseJson(line);
  if (typeof info !== 'object' || info === null) return UNREAD_POST;
  const handle = textAt(info, OWNER[site].handle).replace(/^@/, '');
  const track = reach(info, 'track');
  // On TikTok a track such as "original sound - name" stands for the creator's own sound and isn't
  // a song.
  const named = typeof track === 'string' && !(site === 'tiktok' && /^original sound/i.test(track)) ? track : undefined;
  // Empty means that there is no song, undefined that nothing is known. Only on TikTok is a
  // missing track taken as the former.
  const song = named ?? (site === 'tiktok' ? '' : undefined);
  const artists = listAt(info, 'artists').filter((artist) => typeof artist === 'string');
  // For other sites this is false, and spreading false adds no fields.
  const onTiktok = site === 'tiktok' && {
    shares: countOrNothing(reach(info, 'repost_count')),
    saves: countOrNothing(reach(info, 'save_count')),
  };
  // What wasn't told stays undefined; verified is set only when true, since a false can't be told
  // from silence here. The artist follows the song: undefined, empty, or the names joined by
  // commas.
  return {
    ok: true,
    post: {
      details: {
        handle: handle || undefined,
        name: textAt(info, OWNER[site].name) || handle || undefined,
        caption: textAt(info, site === 'youtube' ? 'title' : 'description'),
        likes: countOrNothing(reach(info, 'like_count')),
        comments: countOrNothing(reach(info, 'comment_count')),
        ...onTiktok,
        verified: reach(info, 'channel_is_verified') === true ? true : undefined,
        song,
        artist: song === undefined ? undefined : song && artists.join(', '),
      },
      picture: null,
      soundPicture: null,
      more: {},
    },
  };
}

/** What the last words of yt-dlp mean. */
function ytDlpProblem(stderr: string): 'private' | 'notFound' | 'unread' {
  // Earlier lines may hold warnings, so the last one decides.
  const last = stderr.trim().split('\n').at(-1) ?? '';
  // The order matters: a refusal of the request itself says nothing about the post, so a line with
  // both "unable to extract" and "404" stays 'unread'. Likewise "private" wins over "unavailable".
  if (/not a bot|rate.?limit|exceeded|429|challenge|unable to extract/i.test(last)) return 'unread';
  if (/private|registered users|follow this account|confirm your age|age.restricted/i.test(last)) return 'private';
  return /not found|unavailable|removed|deleted|does not exist|404/i.test(last) ? 'notFound' : 'unread';
}
