/*
 * Reads a YouTube Short from the two objects that its page assigns to script variables. The
 * player's object gives the status and fallback texts, the other one holds the overlay with
 * channel, title, song and buttons. Whether the channel is verified isn't read there, so the
 * handle is passed on as a follow-up, and isVerifiedChannel answers it from the channel's own
 * page. Both requests share the consent cookie and the English setting, on which the reading of
 * counts depends.
 */
import type { PostLink } from '../../../shared/links/post-link.ts';
import { askForText, setCookie } from './cookie-session.ts';
import { type PostRead, UNREAD_POST } from './post.ts';
import { listAt, reach, scriptVarObject, textAt } from './read-json.ts';
import { POST_PAGE_HEADERS, SITE_BASES, YOUTUBE_CONSENT } from './site-keys.ts';

/** In English, whose short counts can be read. */
const ENGLISH = 'hl=en&gl=US';

/**
 * The cookie is set before each request, so neither page depends on the other having been asked
 * for first. A path must bring no query of its own, as one is appended.
 */
const askYoutube = (path: string) => {
  const base = SITE_BASES.youtube();
  setCookie(base, YOUTUBE_CONSENT.name, YOUTUBE_CONSENT.value);
  return askForText(`${base}${path}?${ENGLISH}`, { headers: POST_PAGE_HEADERS });
};

export const readYoutubePost = async ({ id }: PostLink): Promise<PostRead> =>
  readShortsPage(await askYoutube(`/shorts/${id}`));

function readShortsPage(page: string): PostRead {
  const player = scriptVarObject(page, 'ytInitialPlayerResponse');
  const data = scriptVarObject(page, 'ytInitialData');
  const status = reach(player, 'playabilityStatus', 'status');
  // The status goes first, because a refused post may lack the overlay and would otherwise end as
  // 'unread'.
  if (status === 'LOGIN_REQUIRED') return { ok: false, problem: 'private' };
  if (status === 'ERROR') return { ok: false, problem: 'notFound' };
  const overlay = reach(data, 'overlay', 'reelPlayerOverlayRenderer', 'playerOverlay', 'reelPlayerOverlayViewModel');
  if (!overlay) return UNREAD_POST;

  const items = listAt(overlay, 'metapanel', 'reelMetapanelViewModel', 'metadataItems');
  const bar = firstWith(items, 'reelChannelBarViewModel');
  const handle = textAt(bar, 'channelName', 'content').replace(/^@/, '');
  // The steps down to the image inside the channel bar; one renamed step makes the picture null
  // and leaves the rest intact.
  const face = ['decoratedAvatarViewModel', 'decoratedAvatarViewModel', 'avatar', 'avatarViewModel', 'image'];
  const avatar = textAt(bar, ...face, 'sources', 0, 'url');
  const pills = pillsOf(firstWith(items, 'reelCarouselViewModel'));
  // "Song · A · B" gives the song "Song" and the artist "A · B". Without such a button both are
  // empty, which says that there is no song.
  const [song = '', ...artist] = (pills.get('MUSIC_NOTE_SYMBOL') ?? '').split(' · ');
  const action = textAt(firstWith(items, 'shortsSuggestedActionViewModel'), 'text', 'content');
  // The sound's picture is an address and no detail, so it is taken out before the counts are
  // spread into the details.
  const { sound, ...counts } = readActionBar(overlay);
  // In the avatar's address a size such as "=s48-" becomes "=s176-"; an address without one stays
  // as it is. A sound's picture is kept only beside a song.
  return {
    ok: true,
    post: {
      details: {
        handle: handle || undefined,
        name: textAt(player, 'videoDetails', 'author') || handle || undefined,
        caption:
          textAt(firstWith(items, 'shortsVideoTitleViewModel'), 'text', 'content') ||
          textAt(player, 'videoDetails', 'title'),
        ...counts,
        song,
        artist: artist.join(' · '),
        related: pills.get('PLAY_ARROW') ?? '',
        searchText: /"(.*)"/.exec(action)?.[1],
      },
      picture: avatar ? avatar.replace(/=s\d+-/, '=s176-') : null,
      soundPicture: (song && sound) || null,
      more: handle ? { channel: handle } : {},
    },
  };
}

/**
 * Each item is an object named by its one key, so the first that has the key is taken; undefined
 * when none does.
 */
const firstWith = (items: readonly unknown[], key: string) =>
  items.map((item) => reach(item, key)).find((found) => found !== undefined);

/** The texts of the buttons under the title, by the names of their icons. */
function pillsOf(carousel: unknown): Map<string, string> {
  const buttons = listAt(carousel, 'buttonViewModels').map((button) =>
    reach(button, 'reelCarouselButtonViewModel', 'buttonViewModel', 'buttonViewModel'),
  );
  // A Map keeps the last value of a repeated key, so the list is reversed to let the first button
  // with an icon win.
  return new Map(
    buttons
      .map(
        (button) =>
          [
            textAt(button, 'iconImage', 'clientResource', 'imageName'),
            textAt(button, 'titleFormatted', 'content'),
          ] as const,
      )
      .reverse(),
  );
}

function readActionBar(overlay: unknown) {
  const buttons = listAt(overlay, 'actionBar', 'reelActionBarViewModel', 'buttonViewModels');
  const like = firstWith(buttons, 'likeButtonViewModel');
  const toggle = reach(like, 'toggleButtonViewModel', 'toggleButtonViewModel');
  // The spoken text is tried first and the visible title only when that is empty.
  const likes = parseShortCount(
    textAt(toggle, 'toggledButtonViewModel', 'buttonViewModel', 'accessibilityText') ||
      textAt(toggle, 'defaultButtonViewModel', 'buttonViewModel', 'title'),
  );
  const comment = buttons
    .map((button) => reach(button, 'buttonViewModel'))
    .find((button) => reach(button, 'iconName') === 'SHORTS_COMMENT');
  const sources = listAt(firstWith(buttons, 'pivotButtonViewModel'), 'thumbnail', 'sources');
  // Three cases for hideLikes: no like button leaves it undefined, a button without a number makes
  // it true, and one with a number makes it false.
  return {
    likes,
    hideLikes: like === undefined ? undefined : likes === undefined,
    comments: parseShortCount(textAt(comment, 'accessibilityText') || textAt(comment, 'title')),
    sound: textAt(sources.at(-1), 'url'),
  };
}

const UNITS: Readonly<Record<string, number>> = { k: 1e3, m: 1e6, b: 1e9 };

/** "1.2K likes" is 1200. */
function parseShortCount(text: string): number | undefined {
  // "1,234" gives 1234 and "2.3M" gives 2300000, while a text without digits gives undefined
  // rather than 0. Rounding removes what floating point leaves behind the comma.
  const [found, digits = '', unit = ''] = /(\d[\d,]*(?:\.\d+)?)([KMB]?)/i.exec(text) ?? [];
  return found ? Math.round(Number(digits.replaceAll(',', '')) * (UNITS[unit.toLowerCase()] ?? 1)) : undefined;
}

/** Whether the channel's page shows a seal; nothing when it shows no name. */
export async function isVerifiedChannel(handle: string): Promise<boolean | undefined> {
  return channelVerified(await askYoutube(`/@${encodeURIComponent(handle)}`));
}

function channelVerified(page: string): boolean | undefined {
  const header = reach(scriptVarObject(page, 'ytInitialData'), 'header', 'pageHeaderRenderer', 'content');
  const name = reach(header, 'pageHeaderViewModel', 'title', 'dynamicTextViewModel', 'text');
  // A page without a name wasn't understood, so it must not count as a channel without a seal.
  if (typeof reach(name, 'content') !== 'string') return undefined;
  // The seal is an image attached to the name; no attachments at all means false.
  return listAt(name, 'attachmentRuns')
    .flatMap((run) => listAt(run, 'element', 'type', 'imageType', 'image', 'sources'))
    .some((source) => reach(source, 'clientResource', 'imageName') === 'CHECK_CIRCLE_FILLED');
}
