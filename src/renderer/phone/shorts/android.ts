/*
 * Paints the Shorts interface of the Android phone onto a canvas in two independent passes: the
 * overlay that lies on the clip, and the chrome above and below it. Parts are drawn when `on` lets
 * them through, and positions are measured from the phone's edges through the geometry helpers.
 * The overlay first settles whether the song pill shows, because the texts above it are lifted by
 * the same amount. Wording and shortening come from the shared post helpers, so this code deals
 * with places and styles.
 */
import { avatar } from '../drawing/avatar.ts';
import { ellipsize, midEllipsize } from '../drawing/fit-text.ts';
import { icon } from '../drawing/icons.ts';
import { type OverlayPaint, on, progressBar } from '../drawing/paint.ts';
import { fillCircle, fillRr, vgrad } from '../drawing/shapes.ts';
import { gesturePill, statusBar } from '../drawing/status-bar.ts';
import { KEPT, text, tw } from '../drawing/text.ts';
import type { OverlayShadow, OverlayTextStyle } from '../drawing/text-style.ts';
import { fromBottom, fromRight, fromTop, px, shortsBottom, shortsTop } from '../geometry/phones.ts';
import home from './icons/home.svg';
import more from './icons/more.svg';
import note from './icons/note.svg';
import search from './icons/search.svg';
import shorts from './icons/shorts.svg';
import subscriptions from './icons/subscriptions.svg';
import volume from './icons/volume.svg';
import { buttonsOf, searchLine, songLine, soundPicture, title } from './post.ts';
import { SHORTS_WORDS } from './words.ts';

const SHADOW: OverlayShadow = ['rgba(0,0,0,.4)', 0, 1, 6];

const YTS = {
  label: { f: 'yt', size: 12, w: 500, color: '#fff', shadow: SHADOW },
  title: { f: 'yt', size: 14, w: 400, color: '#fff', tagW: 700, shadow: SHADOW },
  handle: { f: 'yt', size: 14, w: 500, color: '#fff', shadow: SHADOW },
  subPill: { f: 'yt', size: 12, w: 500, color: '#0f0f0f' },
  pill: { f: 'yt', size: 12, w: 500, color: '#fff' },
  search: { f: 'yt', size: 14, w: 500, color: '#fff' },
  nav: { f: 'yt', size: 10, w: 400, color: '#fff' },
} as const satisfies Record<string, OverlayTextStyle>;

const CELL = 60;
const LABEL_WIDTH = px(168);
/**
 * Keyed by the `part` names that buttonsOf returns, so a button added there needs a size here as
 * well.
 */
const ICON_SIZE = { like: px(65.2), comment: px(70.2), save: px(65.2), share: px(65.2), remix: px(70.8) };

export function shortsOverlay(p: OverlayPaint) {
  const { d, post } = p;
  const bottom = shortsBottom(d);
  // A song name alone is not enough, the part has to be on too. The same answer draws the pill and
  // lifts the title, channel and search pill, so that no gap stays without it.
  const hasSong = on(p, 'shorts', 'pill') && post.song !== '';
  /** The texts make room for the song. */
  const up = hasSong ? 36.2 : 0;
  if (on(p, 'shorts', 'shade')) {
    vgrad(p, shortsTop(d), shortsTop(d) + 96, 'rgba(0,0,0,.4)');
    vgrad(p, bottom, bottom - 160, 'rgba(0,0,0,.4)');
  }
  if (on(p, 'shorts', 'top')) {
    const y = fromTop(d, px(199.5));
    icon(p, volume, fromRight(d, px(763.5)), y, 24);
    icon(p, search, fromRight(d, px(889.5)), y, px(69));
    icon(p, more, fromRight(d, px(1016.5)), y, px(65.6));
  }
  buttons(p);
  if (hasSong) songPill(p);
  if (on(p, 'shorts', 'title')) {
    text(p, title(p, YTS.title, fromRight(d, 329.1)), 16, fromBottom(d, px(2158)) - up, YTS.title);
  }
  if (on(p, 'shorts', 'channel')) channel(p, up);
  if (on(p, 'shorts', 'search') && post.searchText) searchPill(p, up);
  if (progressBar(p, 'shorts')) progress(p);
}

/** Each keeps its place, whether or not the others show. */
function buttons(p: OverlayPaint) {
  const { ctx, d } = p;
  const x = fromRight(d, px(996));
  for (const [index, { part, file, label, isWord }] of buttonsOf(p).entries()) {
    if (!on(p, 'shorts', part)) continue;
    // The index comes from the whole list of five, so like (0) starts 5 cells or 300 above the
    // anchor and remix (4) starts 60 above it.
    const top = fromBottom(d, px(2042)) - (5 - index) * CELL;
    icon(p, file, x, top + 20.2, ICON_SIZE[part]);
    const shown = midEllipsize(p, label, YTS.label, LABEL_WIDTH);
    text(p, shown, x, top + 48.8, YTS.label, 'center', { always: isWord });
  }
  if (!on(p, 'shorts', 'sound')) return;
  const [left, top] = [x - px(37), fromBottom(d, px(2116.1)) - px(37)];
  // A white square behind the picture: 74 wide with a 64 picture set in by 5, which leaves an even
  // rim.
  fillRr(ctx, '#fff', left, top, px(74), px(74), px(15.6));
  soundPicture(p, left + px(5), top + px(5), px(64), px(10.6));
}

function songPill(p: OverlayPaint) {
  const { ctx, d } = p;
  const top = fromBottom(d, px(2100));
  // What is taken off matches the pill below: 16 to its left edge, 8 + 16 + 4 before the words and
  // 8 after them, 52 in all. A song cut to this room therefore ends the pill at the limit measured
  // from the right.
  const song = ellipsize(p, songLine(p), YTS.pill, fromRight(d, px(907)) - 16 - 16 - 16 - 4);
  fillRr(ctx, 'rgba(255,255,255,.2)', 16, top, 8 + 16 + 4 + tw(p, song, YTS.pill) + 8, 24, 12);
  icon(p, note, 16 + 8 + 8, top + 12, 16);
  text(p, song, 16 + 8 + 16 + 4, top + 12 + 4.2, YTS.pill);
}

function channel(p: OverlayPaint, up: number) {
  const { ctx, d, language } = p;
  avatar(p, px(84), fromBottom(d, px(2056)) - up, 16);
  // `text` gives back the width it drew, which is how the subscribe button can follow the handle
  // at a distance of 8.
  const end = px(146.7) + text(p, `@${p.post.handle}`, px(146.7), fromBottom(d, px(2070)) - up, YTS.handle);
  if (!on(p, 'shorts', 'subscribe')) return;
  const label = SHORTS_WORDS.subscribe[language];
  const left = end + 8;
  fillRr(ctx, '#fff', left, fromBottom(d, px(2014)) - up, tw(p, label, YTS.subPill) + 24, 32, 16);
  text(p, label, left + 12, fromBottom(d, px(2067)) - up, YTS.subPill, 'left', KEPT);
}

function searchPill(p: OverlayPaint, up: number) {
  const line = searchLine(p);
  const top = fromBottom(p.d, px(1908)) - up;
  // The 12 + 18 + 8 before the words are padding, icon and gap, and have to agree with the x of
  // the icon and of the text below.
  fillRr(p.ctx, 'rgba(40,40,40,.62)', 16, top, 12 + 18 + 8 + tw(p, line, YTS.search) + 16, 32, 16);
  icon(p, search, 16 + 12 + 9, top + 16, 18);
  text(p, line, 16 + 12 + 18 + 8, top + 16 + 5, YTS.search);
}

/**
 * The played part is a fixed 15% of the width and is painted over the full track, so the track has
 * to come first. On a phone 400 wide it is 60 long, red up to 48 and then turning pink.
 */
function progress({ ctx, d }: OverlayPaint) {
  const top = fromBottom(d, px(2207));
  ctx.fillStyle = '#909090';
  ctx.fillRect(0, top, d.W, px(4));
  const played = ctx.createLinearGradient(0, 0, d.W * 0.15, 0);
  played.addColorStop(0, '#ff0033');
  played.addColorStop(0.8, '#ff0033');
  played.addColorStop(1, '#ff2791');
  ctx.fillStyle = played;
  ctx.fillRect(0, top, d.W * 0.15, px(4));
}

export function shortsChrome(p: OverlayPaint) {
  const { ctx, d, language } = p;
  ctx.fillStyle = '#000';
  ctx.fillRect(0, 0, d.W, shortsTop(d));
  // Comes after the black band, which would otherwise cover it.
  statusBar(p);
  ctx.fillStyle = '#0f0f0f';
  ctx.fillRect(0, shortsBottom(d), d.W, d.H - shortsBottom(d));
  if (on(p, 'shorts', 'nav')) {
    const y = fromBottom(d, px(2259));
    // The centre of one of four equal slots: on a width of 400 they lie at 50, 150, 250 and 350.
    const slot = (index: number) => ((index + 0.5) * d.W) / 4;
    for (const [index, file] of [home, shorts, subscriptions].entries()) {
      icon(p, file, slot(index), y, 24, { color: '#fff' });
    }
    // The fourth slot gets a plain disc in place of an icon, which is why there are three files
    // but four words.
    fillCircle(ctx, '#fff', slot(3), y, 11);
    for (const [index, word] of (['home', 'shorts', 'subs', 'you'] as const).entries()) {
      text(p, SHORTS_WORDS[word][language], slot(index), fromBottom(d, px(2317)), YTS.nav, 'center', KEPT);
    }
  }
  gesturePill(p);
}
