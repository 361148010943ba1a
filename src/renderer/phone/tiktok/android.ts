/*
 * Paints the TikTok interface of the Android phone: an overlay on the clip, and a chrome with the
 * bars at the bottom. The button column and the text block are both stacked upward from the same
 * anchor, so a hidden part lets those above it move down. Because of that, the order of the steps
 * in both is the order on the phone from the bottom up. The top tabs go through a separate canvas
 * that fades them out at the left. The chrome paints its background first and puts the bars on
 * top.
 */
import { avatar } from '../drawing/avatar.ts';
import { breakLines, ellipsize, fitPrefix } from '../drawing/fit-text.ts';
import { icon } from '../drawing/icons.ts';
import { type OverlayPaint, on, progressBar, soundCover } from '../drawing/paint.ts';
import { circle, fillCircle, fillRr, strokes, vgrad } from '../drawing/shapes.ts';
import { gesturePill, statusBar } from '../drawing/status-bar.ts';
import { KEPT, rowBase, text, tw } from '../drawing/text.ts';
import type { OverlayShadow, OverlayTextStyle } from '../drawing/text-style.ts';
import { fromBottom, fromRight, fromTop, px, tiktokNavTop } from '../geometry/phones.ts';
import { showsFullScreen, tiktokVideo } from '../geometry/video-rect.ts';
import { fadingStrip } from './fading-strip.ts';
import live from './icons/live.svg';
import note from './icons/note.svg';
import search from './icons/search.svg';
import turn from './icons/turn.svg';
import verified from './icons/verified.svg';
import { anchor, hasSearch, MENU, menuSlot, rail, shownName, soundWords, TOP_TABS, textWidth } from './post.ts';
import { TIKTOK_WORDS } from './words.ts';

const SOFT: OverlayShadow = ['rgba(0,0,0,.25)', 0, 1, 1];
const WIDE: OverlayShadow = ['rgba(0,0,0,.25)', 0, 1, 3];

const TTS = {
  name: { f: 'tt', size: 17, w: 600, color: '#ffffff', shadow: SOFT },
  caption: {
    f: 'tt',
    size: 15,
    w: 400,
    color: 'rgba(255,255,255,.9)',
    tagW: 600,
    tagColor: 'rgba(255,255,255,.75)',
    shadow: WIDE,
  },
  more: { f: 'tt', size: 15, w: 600, color: 'rgba(255,255,255,.75)', shadow: WIDE },
  sound: { f: 'tt', size: 14, w: 400, color: '#ffffff', shadow: ['rgba(0,0,0,.2)', 1, 1, 1] },
  count: { f: 'tt', size: 13, w: 600, color: 'rgba(255,255,255,.9)', shadow: ['rgba(0,0,0,.306)', 0, 2, 2] },
  tab: { f: 'tt', size: 15, w: 500, color: 'rgba(255,255,255,.56)', stretch: 'condensed', shadow: SOFT },
  tabOn: { f: 'tt', size: 15, w: 700, color: '#ffffff', stretch: 'condensed', shadow: SOFT },
  navLabel: { f: 'tt', size: 11, w: 600, color: 'rgba(255,255,255,.75)', stretch: 'semi-condensed' },
  full: { f: 'tt', size: 13, w: 600, color: 'rgba(255,255,255,.9)' },
  search: { f: 'tt', size: 14, w: 400, color: '#ffffff' },
} as const satisfies Record<string, OverlayTextStyle>;

const LINE = px(51);

export function tiktokOverlay(p: OverlayPaint) {
  if (on(p, 'tiktok', 'shade')) {
    vgrad(p, 0, 136, 'rgba(0,0,0,.18)');
    vgrad(p, tiktokNavTop(p.d), tiktokNavTop(p.d) - px(330), 'rgba(0,0,0,.18)');
  }
  if (on(p, 'tiktok', 'full') && showsFullScreen(p)) fullScreenButton(p);
  // The same helper that draws the avatar draws the disc here, given the sound cover as its
  // picture.
  if (on(p, 'tiktok', 'disc')) avatar(p, p.d.W - 28.76, anchor(p) - px(83.5), 20, soundCover(p));
  buttons(p);
  words(p);
  if (on(p, 'tiktok', 'top')) topBar(p);
}

function fullScreenButton(p: OverlayPaint) {
  const { ctx, d, language } = p;
  const label = TIKTOK_WORDS.fullScreen[language];
  // From left to right: padding, the 16 wide icon, a gap, the words, padding. The x of icon and
  // words below repeat these numbers.
  const width = px(32) + 16 + px(11) + tw(p, label, TTS.full) + px(32);
  const video = tiktokVideo(d, p.aspect);
  // Hangs on the lower edge of the fitted video, so it moves with the aspect of the clip.
  const top = video.y + video.h + px(32);
  const left = d.W / 2 - (width + px(40)) / 2 + px(10);
  fillRr(ctx, 'rgba(37,37,37,.6)', left, top, width, px(78), px(39));
  icon(p, turn, left + px(32) + 8, top + px(39), 16);
  text(p, label, left + px(32) + 16 + px(11), top + 19.81, TTS.full, 'left', KEPT);
}

function buttons(p: OverlayPaint) {
  const { ctx } = p;
  const x = p.d.W - 30.1;
  let top = anchor(p) - px(162);
  for (const { file, label, isWord } of rail(p)) {
    // Moves up before drawing, so the first entry of `rail` is the lowest button and `top` ends at
    // the top of the last one.
    top -= px(158);
    icon(p, file, x, top + 22.2, 32.8);
    text(p, label, x, top + 50.2, TTS.count, 'center', { always: isWord });
  }
  if (!on(p, 'tiktok', 'avatar')) return;
  // Continues from wherever the buttons ended, so the avatar sits right above the highest one that
  // shows.
  top -= px(199);
  avatar(p, x - 0.2, top + px(97.5), 44.57 / 2);
  const [plusX, plusY] = [x - 0.35, top + px(152)];
  fillCircle(ctx, '#fe2c55', plusX, plusY, 22.1 / 2);
  strokes(
    ctx,
    { width: 2 },
    [
      [plusX - 4.6, plusY],
      [plusX + 4.6, plusY],
    ],
    [
      [plusX, plusY - 4.6],
      [plusX, plusY + 4.6],
    ],
  );
}

/** From the sound line up, each on top of what shows below it. */
function words(p: OverlayPaint) {
  const left = px(32);
  const width = textWidth(p.d);
  let bottom = anchor(p) - px(hasSearch(p) ? 18 : 22);
  // The space that the part below asks for. It stays 0 until something has been drawn, so the
  // lowest part sits directly on the bottom.
  let gap = 0;
  if (on(p, 'tiktok', 'sound')) {
    bottom -= px(47);
    icon(p, note, px(50.5), bottom + px(26.5), px(37), { color: '#fff', alpha: 0.9 });
    soundWords(p, px(79), bottom + px(38), px(464), TTS.sound);
    gap = px(18);
  }
  if (on(p, 'tiktok', 'caption') && p.post.caption) {
    const { lines, isCut } = caption(p, width);
    // A cut text takes a fixed height of 100 instead of two rows of 51, though its rows are still
    // set 51 apart.
    bottom -= gap + (isCut ? px(100) : LINE * lines.length);
    let end = left;
    for (const [index, line] of lines.entries()) {
      const baseline = rowBase(p, bottom + index * LINE, LINE, TTS.caption);
      end = left + text(p, line, left, baseline, TTS.caption);
      // The word for more is a separate text because it has its own style; it starts where the
      // second line ended.
      if (isCut && index === 1) text(p, TIKTOK_WORDS.more[p.language], end, baseline, TTS.more, 'left', KEPT);
    }
    gap = px(11);
  }
  if (on(p, 'tiktok', 'name')) {
    const top = bottom - gap - px(58);
    // The 16 are for the verified mark: its centre lies 10 behind the name and it is 12 wide, so
    // it ends 16 behind.
    const name = ellipsize(p, shownName(p), TTS.name, width - (p.post.verified ? 16 : 0));
    const end = left + text(p, name, left, rowBase(p, top, px(58), TTS.name), TTS.name);
    if (p.post.verified) icon(p, verified, end + 10, top + px(29), 12);
  }
}

/** The description, cut to a second line that ends in the word for more. */
function caption(p: OverlayPaint, width: number): { lines: string[]; isCut: boolean } {
  const lines = breakLines(p, p.post.caption, TTS.caption, width);
  const [first = ''] = lines;
  // Two lines or fewer are shown as they are, less the blanks at their ends.
  if (lines.length <= 2) return { lines: lines.map((line) => line.trimEnd()), isCut: false };
  // The second line is filled from what the first paragraph has left, and later paragraphs are
  // dropped. If the first line already holds that whole paragraph, the second is just the
  // ellipsis.
  const [paragraph = ''] = p.post.caption.split('\n');
  // Each piece is measured in the style it is drawn in, and together they are kept free behind the
  // shortened text.
  const tail = tw(p, '…', TTS.caption) + tw(p, TIKTOK_WORDS.more[p.language], TTS.more);
  const rest = fitPrefix(p, paragraph.slice(first.length), TTS.caption, width - px(13), tail);
  return { lines: [first.trimEnd(), `${rest}…`], isCut: true };
}

function topBar(p: OverlayPaint) {
  const { d, language } = p;
  icon(p, live, 28, fromTop(d, 80.6), 40);
  icon(p, search, fromRight(d, 383.43), fromTop(d, 80.6), 40);
  const [left, top] = [56, fromTop(d, 51.81)];
  fadingStrip(p, { x: left, y: top, w: fromRight(d, 355.43) - left, h: 58, fade: [56, 80] }, (ctx) => {
    // The tabs are laid out from right to left, so the first of TOP_TABS is the rightmost and long
    // words run into the fade at the left.
    let right = fromRight(d, 355.43);
    for (const tab of TOP_TABS) {
      const style = tab === 'forYou' ? TTS.tabOn : TTS.tab;
      // Measured on the context of the strip, the one that the word is then drawn on.
      const width = tw(p, TIKTOK_WORDS[tab][language], style, ctx);
      const x = right - 5.3 - width;
      text(p, TIKTOK_WORDS[tab][language], x, fromTop(d, 86.48), style, 'left', { ctx, always: true });
      if (tab === 'forYou') {
        ctx.fillStyle = '#fff';
        ctx.fillRect(x + width / 2 - 23.62 / 2, fromTop(d, 99.81), 23.62, 1.9);
      }
      // With 5.3 on either side of a word, neighbours are 10.6 apart: from 300, a word 40 wide
      // starts at 254.7 and the next limit is 249.4.
      right = x - 5.3;
    }
  });
}

export function tiktokChrome(p: OverlayPaint) {
  const { ctx, d } = p;
  const navTop = tiktokNavTop(d);
  ctx.fillStyle = '#000';
  ctx.fillRect(0, navTop, d.W, d.H - navTop);
  statusBar(p);
  // Its height is the same 93, so it stands directly on the navigation. It has to come before the
  // progress track, which lies over its lowest 2.
  if (hasSearch(p)) searchBar(p, navTop - px(93));
  if (progressBar(p, 'tiktok')) {
    const track = { x: 12.57, y: navTop - 2, w: fromRight(d, 398.86) - 12.57, h: 2 };
    fillRr(ctx, 'rgba(255,255,255,.2)', track.x, track.y, track.w, track.h, 1);
    // Just the track is painted here. Its rectangle is left in `p.moving`, with the knob at 0, and
    // no played part is drawn.
    p.moving.progress = { ...track, knob: 0 };
  }
  if (on(p, 'tiktok', 'nav')) navigation(p);
  gesturePill(p);
}

function searchBar(p: OverlayPaint, top: number) {
  const { ctx, d, language } = p;
  const middle = top + px(46.5);
  const pale = 'rgba(255,255,255,.6)';
  ctx.fillStyle = '#242424';
  ctx.fillRect(0, top, d.W, px(93));
  strokes(ctx, { width: 1.6 }, [
    [23, middle + 2.8],
    [26.6, middle + 6.4],
  ]);
  circle(ctx, 19.2, middle - 1, 5.2);
  ctx.stroke();
  const baseline = rowBase(p, top, px(93), TTS.search);
  text(p, `${TIKTOK_WORDS.search[language]} · ${p.post.searchText}`, 32.4, baseline, TTS.search);
  const seeMore = { ...TTS.search, color: pale };
  // Aligned to the right, so a longer translation grows toward the search text and the arrow keeps
  // its place.
  text(p, TIKTOK_WORDS.seeMore[language], fromRight(d, 399.6) - 16, baseline, seeMore, 'right', KEPT);
  strokes(ctx, { color: pale, width: 1.6 }, [
    [fromRight(d, 389.6), middle - 4],
    [fromRight(d, 393.6), middle],
    [fromRight(d, 389.6), middle + 4],
  ]);
}

function navigation(p: OverlayPaint) {
  const { ctx, d, language } = p;
  ctx.fillStyle = 'rgba(255,255,255,.2)';
  ctx.fillRect(0, tiktokNavTop(d) - px(1), d.W, px(1));
  for (const { slot, file, word } of MENU) {
    const x = menuSlot(d, slot);
    // The first slot stands for the open page and is the one label in full white; the copy leaves
    // the shared style as it is.
    const label = slot === 0 ? { ...TTS.navLabel, color: '#fff' } : TTS.navLabel;
    icon(p, file, x, fromBottom(d, 858.6), 32);
    text(p, TIKTOK_WORDS[word][language], x, fromBottom(d, 881.9), label, 'center', KEPT);
  }
  const [x, y] = [menuSlot(d, 2), fromBottom(d, 860.76)];
  const left = x - 37.05 / 2 - 0.2;
  // The order matters: cyan shifted 3 left, red shifted 3 right, then white in the middle over
  // both, which leaves a coloured edge of 3 on each side.
  fillRr(ctx, '#25f4ee', left - 3, y - 28.57 / 2, 37.05, 28.57, 8);
  fillRr(ctx, '#fe2c55', left + 3, y - 28.57 / 2, 37.05, 28.57, 8);
  fillRr(ctx, '#fff', left, y - 28.57 / 2, 37.05, 28.57, 8);
  ctx.fillStyle = '#000';
  // Two bars of 16 by 2.4 cross to make the plus on the white button.
  ctx.fillRect(x - 8.2, y - 1.2, 16, 2.4);
  ctx.fillRect(x - 1.4, y - 8, 2.4, 16);
}
