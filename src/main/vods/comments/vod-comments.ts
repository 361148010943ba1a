/*
 * Finds the moments that viewers name in the comments of a YouTube VOD. A request goes first to
 * the promises in `read`, then to a JSON file kept for 12 hours, and only then to yt-dlp, whose
 * output is reduced to mentions and written to that file. Failures come back as null and are not
 * kept, while a refusal by YouTube stops new look-ups for half an hour.
 */
import { z } from 'zod';
import { YTDLP_BASE_ARGS } from '../../../shared/links/look-ups/link-info.ts';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import { isYoutubeVideoId } from '../../../shared/links/youtube-video.ts';
import { fittingEntries } from '../../../shared/repair.ts';
import { type CommentMention, CommentMentionSchema } from '../../../shared/vods/comment-mentions.ts';
import { readJsonFile, writeJsonFile } from '../../core/json-file.ts';
import { removeOld } from '../../core/temporary-files.ts';
import { inUserData } from '../../core/user-data.ts';
import { runYtDlp } from '../../tools/run-yt-dlp.ts';
import { findVod } from '../open/open-vods.ts';
import { commentMentions } from './time-mentions.ts';

const MOST_COMMENTS = 10_000;
const TIME_LIMIT_MS = 5 * 60_000;
const MOST_OUTPUT = 32 * 1024 * 1024;
const KEPT_MS = 12 * 3_600_000;
const BACK_OFF_MS = 30 * 60_000;
const REFUSED = /HTTP Error (429|403)|Too Many Requests|Sign in to confirm|not a bot/i;

const folder = inUserData('vod-comments');
/**
 * A file with another version or shape fails this schema and is treated as if nothing were kept.
 */
const KeptSchema = z.object({ version: z.literal(1), at: z.number(), mentions: z.array(CommentMentionSchema) });

/** By video: whoever asks meanwhile, or again, gets the same answer. */
const read = new Map<string, Promise<CommentMention[] | null>>();
/**
 * Shared by all videos: a refusal for one holds back the look-ups of the others too.
 */
let notBefore = 0;

/** What the comments of a YouTube VOD point at; null for all others, and when it isn't known. */
export async function vodCommentsOf(id: VodId): Promise<readonly CommentMention[] | null> {
  const vod = findVod(id);
  if (vod?.link.platform !== 'youtube' || !isYoutubeVideoId(vod.link.id)) return null;
  const video = vod.link.id;
  const known = read.get(video) ?? readComments(video, vod.info.duration ?? 0);
  // Stored before it is awaited, so that calls arriving meanwhile share one run of yt-dlp.
  read.set(video, known);
  const mentions = await known;
  // Null is forgotten so that a later call can try again. A list, even an empty one, stays for the
  // rest of the run.
  if (!mentions) read.delete(video);
  return mentions;
}

async function readComments(video: string, duration: number): Promise<CommentMention[] | null> {
  const file = inUserData('vod-comments', `${video}.json`);
  try {
    const { data } = KeptSchema.safeParse(await readJsonFile(file));
    if (data && Date.now() - data.at < KEPT_MS) return data.mentions;
    // Comes after the kept file, so that answers on disk are still given during the pause.
    if (Date.now() < notBefore) return null;
    const output = await fetchComments(video);
    // Leaves before the write; a failure must not pass for an answer during the next 12 hours.
    if (output === null) return null;
    const mentions = commentMentions(commentsIn(output), duration);
    await removeOld(folder, () => true, KEPT_MS);
    // A failed write costs only the copy on disk: the mentions are still returned.
    await writeJsonFile(file, { version: 1, at: Date.now(), mentions }).catch((error) =>
      console.warn("[vod] Comments couldn't be kept:", error),
    );
    return mentions;
  } catch (error) {
    console.warn("[vod] Comments couldn't be read:", error);
    return null;
  }
}

async function fetchComments(video: string): Promise<string | null> {
  const { code, stdout, stderr } = await runYtDlp(
    [
      ...YTDLP_BASE_ARGS,
      ...['--skip-download', '--no-playlist', '--no-warnings', '--write-comments'],
      ...['--extractor-args', `youtube:max_comments=${MOST_COMMENTS},all,0,0;comment_sort=new`],
      ...['-O', '%(comments.:.{text,like_count})j', `https://www.youtube.com/watch?v=${video}`],
    ],
    { timeoutMs: TIME_LIMIT_MS, maxOutput: MOST_OUTPUT, youtube: true },
  );
  // Looked at before the exit code, so a refusal starts the pause however yt-dlp ended.
  if (REFUSED.test(stderr)) {
    notBefore = Date.now() + BACK_OFF_MS;
    console.warn('[vod] YouTube refused to list comments; not asking again for 30 minutes');
    return null;
  }
  if (code === 0) return stdout;
  console.warn("[vod] yt-dlp couldn't read the comments:", stderr.trim().slice(-300));
  return null;
}

/**
 * A like count that is missing or no number becomes 0, so the comment isn't lost over it.
 */
const CommentSchema = z
  .object({ text: z.string(), like_count: z.number().catch(0) })
  .transform(({ text, like_count: likes }) => ({ text, likes }));

/** Without comments yt-dlp prints something else. */
function commentsIn(output: string) {
  try {
    const list: unknown = JSON.parse(output);
    return Array.isArray(list) ? fittingEntries(list, CommentSchema) : [];
  } catch {
    // Output that isn't JSON means no comments, not a failure: the empty list is kept like any
    // other answer.
    return [];
  }
}
