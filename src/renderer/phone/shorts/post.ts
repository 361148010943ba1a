/*
 * Turns a post into the labels, lines and sound picture that both Shorts layouts draw. Counts and
 * words are made for the language of the paint, and the callers decide on places and on which
 * parts show. Of the texts, the title alone is cut here; the other lines come back whole for the
 * caller to fit.
 */
import { youtubeComments, youtubeLikes } from '../counts/system-counts.ts';
import { NO_PICTURE } from '../drawing/avatar.ts';
import { fitPrefix } from '../drawing/fit-text.ts';
import { type OverlayPaint, soundCover } from '../drawing/paint.ts';
import { rr } from '../drawing/shapes.ts';
import { tw } from '../drawing/text.ts';
import type { OverlayTextStyle } from '../drawing/text-style.ts';
import bubble from './icons/bubble.svg';
import heart from './icons/heart.svg';
import remix from './icons/remix.svg';
import save from './icons/save.svg';
import share from './icons/share.svg';
import { SHORTS_WORDS } from './words.ts';

/** What both phones show of a post. */

/** The buttons from the top down. A word in place of a count is the app's own. */
export function buttonsOf({ post, language }: OverlayPaint) {
  const word = (key: 'like' | 'save' | 'share' | 'remix') => ({ label: SHORTS_WORDS[key][language], isWord: true });
  const likes = post.hideLikes ? word('like') : { label: youtubeLikes(post.likes, language), isWord: false };
  // The literal types of `part` let both layouts look up their icon sizes by it.
  return [
    { part: 'like', file: heart, ...likes },
    { part: 'comment', file: bubble, label: youtubeComments(post.comments, language), isWord: false },
    { part: 'save', file: save, ...word('save') },
    { part: 'share', file: share, ...word('share') },
    { part: 'remix', file: remix, ...word('remix') },
  ] as const;
}

export function songLine({ post, language }: OverlayPaint): string {
  const line = `${post.song} · ${post.artist || `@${post.handle}`}`;
  // The replacement is a function so that a `$&` in a song or a name stays as typed instead of
  // being read as a pattern.
  return post.contains ? SHORTS_WORDS.containsMusic[language].replace('%s', () => line) : line;
}

export const searchLine = ({ post, language }: OverlayPaint) =>
  SHORTS_WORDS.searchFor[language].replace('%s', () => post.searchText);

/** The description on one line, which three full stops end when it is cut. */
export function title(p: OverlayPaint, st: OverlayTextStyle, maxw: number): string {
  const line = p.post.caption.replaceAll('\n', ' ');
  // A line exactly as wide as the limit stays whole. Otherwise the width of the ending is set
  // aside first, so that prefix and dots fit together.
  return tw(p, line, st) <= maxw ? line : `${fitPrefix(p, line, st, maxw, tw(p, ' ...', st))} ...`;
}

export function soundPicture(p: OverlayPaint, x: number, y: number, size: number, r: number) {
  const { ctx } = p;
  const picture = soundCover(p);
  ctx.save();
  rr(ctx, x, y, size, size, r);
  // The clip rounds the corners of picture and plain fill alike, and lasts until the restore.
  ctx.clip();
  ctx.fillStyle = NO_PICTURE;
  if (picture) ctx.drawImage(picture, x, y, size, size);
  else ctx.fillRect(x, y, size, size);
  ctx.restore();
}
