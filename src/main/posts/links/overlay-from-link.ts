/*
 * Turns a typed link into the details of the post behind it. The site's own reader goes first, and
 * yt-dlp gets a turn only when that reader ends in 'unread'. A post that was read is completed by
 * follow-up requests, after which its pictures are fetched and stored and each field is checked
 * against the settings' schema. Follow-ups and pictures may fail on their own: the answer then
 * lacks them but still counts as ok.
 */
import { networkInterfaces } from 'node:os';
import type { PostAnswer } from '../../../bridge/channels/posts.ts';
import { cutText } from '../../../shared/cut-text.ts';
import { overlayLink, type PostLink } from '../../../shared/links/post-link.ts';
import { KEPT_LENGTHS, type OverlayDetails, OverlayDetailsSchema } from '../../../shared/settings/overlay-details.ts';
import { bodyUpTo } from '../../core/body-up-to.ts';
import { keepOverlayPicture } from '../overlay-pictures.ts';
import { overlayLinkFetch } from './cookie-session.ts';
import { findSong, songById } from './music-search.ts';
import type { Post, PostRead, ReadDetails } from './post.ts';
import { readInstagramPost } from './read-instagram.ts';
import { readTiktokPost } from './read-tiktok.ts';
import { postViaYtDlp } from './read-with-yt-dlp.ts';
import { isVerifiedChannel, readYoutubePost } from './read-youtube.ts';

const PICTURE_MAX_BYTES = 5 * 1024 * 1024;

/**
 * Keyed by the site type itself, so a new site doesn't compile until it has a reader here.
 */
const POST_READERS: Readonly<Record<PostLink['site'], (link: PostLink) => Promise<PostRead>>> = {
  tiktok: readTiktokPost,
  youtube: readYoutubePost,
  instagram: readInstagramPost,
};

/** The details of a public post, with its pictures kept. */
export async function overlayFromLink(typed: string): Promise<PostAnswer> {
  const link = overlayLink(typed);
  if (!link) return { ok: false, problem: 'notALink', site: null };
  let read: PostRead;
  try {
    // Awaited inside the try, or a rejected request would escape the catch below.
    read = await POST_READERS[link.site](link);
  } catch (error) {
    console.warn('[overlay-link]', link.site, error);
    // Ends here without yt-dlp, which would need the network just as much.
    if (isOffline()) return { ok: false, problem: 'offline', site: link.site };
    read = { ok: false, problem: 'unread' };
  }
  // 'private' and 'notFound' are verdicts and stand; only a page that wasn't understood is worth a
  // second way.
  if (!read.ok && read.problem === 'unread') read = await postViaYtDlp(link);
  if (!read.ok) return { ...read, site: link.site };
  const { details, picture, soundPicture } = await completePost(read.post);
  const [face, cover] = await Promise.all([keepPostPicture(picture), keepPostPicture(soundPicture)]);
  return {
    ok: true,
    details: storable({
      ...details,
      picture: face ?? undefined,
      soundPicture: details.song === undefined ? undefined : cover,
    }),
  };
}

/**
 * True when no interface has an address beyond the machine itself, also when there are none at
 * all. A network without internet access still counts as online.
 */
const isOffline = () =>
  Object.values(networkInterfaces())
    .flat()
    .every((address) => !address || address.internal);

/** Asks what the post's own page didn't tell; without an answer the page's word stands. */
async function completePost({ details, picture, soundPicture, more }: Post): Promise<Omit<Post, 'more'>> {
  // A follow-up that isn't wanted stays undefined and passes through Promise.all without a
  // request.
  const { appleSong, channel, coverOf } = more;
  const [contained, verified, covered] = await Promise.all([
    appleSong && secondLook(songById(appleSong)),
    channel && secondLook(isVerifiedChannel(channel)),
    coverOf && secondLook(findSong(coverOf)),
  ]);
  // A copy, so that the reader's own object stays as it was.
  const whole: ReadDetails = { ...details };
  if (contained) Object.assign(whole, { song: contained.song, artist: contained.artist, contains: true });
  // False is an answer too and gets written; undefined means that the channel's page told nothing.
  if (typeof verified === 'boolean') whole.verified = verified;
  // The post's own cover goes before the one that the music search found, and without a song there
  // is none.
  const cover = soundPicture ?? (covered ? covered.cover : null);
  return { details: whole, picture, soundPicture: whole.song ? cover : null };
}

/**
 * Turns a rejection into undefined, since a single one would make Promise.all drop the other
 * answers.
 */
const secondLook = <Found>(look: Promise<Found>): Promise<Found | undefined> =>
  look.catch((error) => {
    console.warn('[overlay-link] second request:', error);
    return undefined;
  });

async function keepPostPicture(address: string | null): Promise<string | null> {
  // canParse comes first because the URL constructor throws on a malformed address.
  if (!address || !URL.canParse(address) || new URL(address).protocol !== 'https:') return null;
  try {
    const { answer } = await overlayLinkFetch(address);
    const bytes = answer.ok ? await bodyUpTo(PICTURE_MAX_BYTES, answer) : null;
    return bytes && (await keepOverlayPicture(bytes));
  } catch (error) {
    console.warn('[overlay-link] picture:', error);
    return null;
  }
}

/** Only what the settings can hold: one field too long would have all the others refused. */
function storable(details: ReadDetails): Partial<OverlayDetails> {
  const kept = Object.entries(details).flatMap(([name, value]) => {
    const detail = name as keyof OverlayDetails;
    const most = Object.hasOwn(KEPT_LENGTHS, detail) ? KEPT_LENGTHS[detail as keyof typeof KEPT_LENGTHS] : undefined;
    const cut = typeof value === 'string' && most !== undefined ? cutText(value, most) : value;
    // Each field is tested by its own part of the schema, so a refused count drops out alone and
    // the handle beside it stays.
    return OverlayDetailsSchema.shape[detail].safeParse(cut).success ? [[detail, cut]] : [];
  });
  return Object.fromEntries(kept);
}
