import { tiktokCount } from '../counts/tiktok-count.ts';
import { ellipsize } from '../drawing/fit-text.ts';
import { type OverlayPaint, on } from '../drawing/paint.ts';
import { text } from '../drawing/text.ts';
import type { OverlayTextStyle } from '../drawing/text-style.ts';
import { type PhoneModel, px, tiktokBottom } from '../geometry/phones.ts';
import bookmark from './icons/bookmark.svg';
import bubble from './icons/bubble.svg';
import friends from './icons/friends.svg';
import heart from './icons/heart.svg';
import home from './icons/home.svg';
import inbox from './icons/inbox.svg';
import profile from './icons/profile.svg';
import share from './icons/share.svg';
import { TIKTOK_WORDS } from './words.ts';

/** What both phones show of a post. */

export const hasSearch = (p: OverlayPaint) => on(p, 'tiktok', 'search') && p.post.searchText !== '';
/** The tabs at the top, from the right: the first one is open. */
export const TOP_TABS = ['forYou', 'shop', 'following', 'nearby', 'community', 'stem'] as const;
/** The menu at the bottom, in whose middle the button for a new video stands. */
export const MENU = [
  { slot: 0, file: home, word: 'home' },
  { slot: 1, file: friends, word: 'friends' },
  { slot: 3, file: inbox, word: 'inbox' },
  { slot: 4, file: profile, word: 'profile' },
] as const;
export const menuSlot = (phone: PhoneModel, slot: number) => ((slot + 0.5) * phone.W) / 5;

/** What buttons and texts stand on. */
export const anchor = (p: OverlayPaint) => tiktokBottom(p.d, hasSearch(p));
export const textWidth = (phone: PhoneModel) => phone.W - px(242);
export const shownName = ({ post }: OverlayPaint) => post.name || post.handle;

/** The buttons that show, from the lowest up. A word in place of a count is the app's own. */
export function rail(p: OverlayPaint) {
  const { post, language } = p;
  const count = (number: number) => ({ label: tiktokCount(number, language), isWord: false });
  const shares = post.shares > 0 ? count(post.shares) : { label: TIKTOK_WORDS.share[language], isWord: true };
  const buttons = [
    { part: 'share', file: share, ...shares },
    { part: 'save', file: bookmark, ...count(post.saves) },
    { part: 'comment', file: bubble, ...count(post.comments) },
    { part: 'like', file: heart, ...count(post.likes) },
  ] as const;
  return buttons.filter(({ part }) => on(p, 'tiktok', part) && (part !== 'save' || post.saves > 0));
}

function soundLine({ post, language }: OverlayPaint): string {
  const { song, artist, handle, name, contains } = post;
  if (!song) return `${TIKTOK_WORDS.original[language]} - ${handle} - ${name || handle}`;
  const line = `${song} - ${artist || handle}`;
  return contains ? TIKTOK_WORDS.contains[language].replace('%1$s', () => line) : line;
}

/** The sound line runs by itself over the drawing; only a bar in its place stands still. */
export function soundWords(p: OverlayPaint, x: number, baseline: number, width: number, style: OverlayTextStyle) {
  const line = soundLine(p);
  if (p.look.text === 'bars') text(p, ellipsize(p, line, style, width), x, baseline, style);
  else p.moving.sound = { text: line, x, baseline, width, style };
}
