/*
 * Paints a TikTok screen in its iPhone layout onto a canvas. One exported function draws what lies
 * over the video, the other the black strip at the bottom with the status bar, search bar,
 * progress track and menu. Buttons, disc and words all take their height from `anchor`, which
 * takes account of the search bar, so they shift together. What moves is not painted here but left
 * in `p.moving`: the progress bar directly, the sound line through `soundWords`.
 */
import { avatar } from '../drawing/avatar.ts';
import { breakParagraph, ellipsize, fitPrefix } from '../drawing/fit-text.ts';
import { icon } from '../drawing/icons.ts';
import { type OverlayPaint, on, progressBar, soundCover } from '../drawing/paint.ts';
import { circle, fillCircle, fillRr, strokes, vgrad } from '../drawing/shapes.ts';
import { gesturePill, statusBar } from '../drawing/status-bar.ts';
import { KEPT, text, tw } from '../drawing/text.ts';
import type { OverlayTextStyle } from '../drawing/text-style.ts';
import { px, tiktokNavTop } from '../geometry/phones.ts';
import { showsFullScreen, tiktokVideo } from '../geometry/video-rect.ts';
import { fadingStrip } from './fading-strip.ts';
import live from './icons/live.svg';
import note from './icons/note.svg';
import search from './icons/search.svg';
import turn from './icons/turn.svg';
import verified from './icons/verified.svg';
import { anchor, hasSearch, MENU, menuSlot, rail, shownName, soundWords, TOP_TABS, textWidth } from './post.ts';
import { TIKTOK_WORDS } from './words.ts';

/** Around buttons and their counts. */
const ICON_HALO = ['rgba(0,0,0,.45)', 0, 0, (2.2 * 2.625) / 1.15] as const;

const TTI = {
  name: { f: 'tt', size: 17, w: 500, color: '#ffffff' },
  caption: {
    f: 'tt',
    size: 15,
    w: 400,
    color: 'rgba(255,255,255,.9)',
    tagW: 500,
    tagColor: 'rgba(255,255,255,.75)',
  },
  more: { f: 'tt', size: 15, w: 500, color: 'rgba(255,255,255,.75)' },
  sound: { f: 'tt', size: 14, w: 400, color: '#ffffff' },
  count: { f: 'tt', size: 12, w: 500, color: '#ffffff', shadow: ICON_HALO },
  full: { f: 'tt', size: 13, w: 600, color: '#ffffff' },
  search: { f: 'tt', size: 13, w: 600, color: '#ffffff' },
  tab: { f: 'tt84', size: 16, w: 500, color: 'rgba(255,255,255,.75)' },
  tabOn: { f: 'tt86', size: 16, w: 700, color: '#ffffff' },
  navLabel: { f: 'tt', size: 10, w: 500, color: '#f6f6f6' },
} as const satisfies Record<string, OverlayTextStyle>;

/**
 * Equals `TTI.caption` without the tag styles. `captionIOS` measures the ellipsis in `TTI.caption`
 * but it is drawn in this style, so font, size and weight must stay equal in both or the reserved
 * width no longer fits.
 */
const CAPTION_PLAIN: OverlayTextStyle = { f: 'tt', size: 15, w: 400, color: 'rgba(255,255,255,.9)' };
const LINE_IOS = 20;

export function tiktokOverlayIOS(p: OverlayPaint) {
  const { d } = p;
  if (on(p, 'tiktok', 'shade')) {
    vgrad(p, 0, 136, 'rgba(0,0,0,.18)');
    vgrad(p, tiktokNavTop(d), tiktokNavTop(d) - px(330), 'rgba(0,0,0,.18)');
  }
  if (on(p, 'tiktok', 'full') && showsFullScreen(p)) fullScreenButton(p);
  if (on(p, 'tiktok', 'disc')) avatar(p, d.W - 30.33, anchor(p) - 34, 20, soundCover(p));
  buttons(p);
  words(p);
  if (on(p, 'tiktok', 'top')) topBar(p);
}

function fullScreenButton(p: OverlayPaint) {
  const label = TIKTOK_WORDS.fullScreen[p.language];
  // Padding, icon, gap, label, padding: a label 60 wide makes a pill of 104. The icon's centre at
  // 20 is 12 + 16 / 2, and the label's start at 32 is 12 + 16 + 4, so these numbers change
  // together.
  const width = 12 + 16 + 4 + tw(p, label, TTI.full) + 12;
  const video = tiktokVideo(p.d, p.aspect);
  const [left, top] = [(p.d.W - width) / 2, video.y + video.h + 12];
  fillRr(p.ctx, 'rgba(255,255,255,.12)', left, top, width, 30, 15);
  icon(p, turn, left + 20, top + 15, 16);
  text(p, label, left + 32, top + 19.33, TTI.full, 'left', KEPT);
}

function buttons(p: OverlayPaint) {
  const x = p.d.W - 30.33;
  const lowest = anchor(p) - 107;
  const shown = rail(p);
  // The index counts only buttons that show, so one that is switched off leaves no gap.
  for (const [index, { file, label, isWord }] of shown.entries()) {
    const y = lowest - 66 * index;
    icon(p, file, x, y, 32.8, { alpha: 0.9, shadow: ICON_HALO });
    text(p, label, x - 0.35, y + 28.33, TTI.count, 'center', { always: isWord });
  }
  if (!on(p, 'tiktok', 'avatar')) return;
  // The poster stands 71.2 above the topmost button. With four buttons that is 107 + 198 + 71.2 =
  // 376.2 above the anchor; with none it comes down to 112.2.
  poster(p, x, shown.length ? lowest - 66 * (shown.length - 1) - 71.2 : anchor(p) - 112.2);
}

function poster(p: OverlayPaint, x: number, y: number) {
  const { ctx } = p;
  if (on(p, 'tiktok', 'ring')) {
    const ring = ctx.createLinearGradient(x - 28, y - 28, x + 28, y + 28);
    ring.addColorStop(0, '#0399fd');
    ring.addColorStop(1, '#02fca8');
    circle(ctx, x, y, 26.5);
    ctx.strokeStyle = ring;
    ctx.lineWidth = 3;
    ctx.stroke();
  }
  avatar(p, x, y, 22);
  if (!on(p, 'tiktok', 'ring')) {
    // Drawn after the avatar so that it lies on the picture: radius 21.5 and half the line's width
    // end exactly at 22.
    circle(ctx, x, y, 21.5);
    ctx.strokeStyle = 'rgba(255,255,255,.19)';
    ctx.lineWidth = 1;
    ctx.stroke();
  }
  fillCircle(ctx, '#fe2c55', x, y + 22, 11);
  ctx.fillStyle = '#fff';
  ctx.fillRect(x - 5.4, y + 22 - 0.95, 10.8, 1.9);
  ctx.fillRect(x - 0.95, y + 22 - 5.4, 1.9, 10.8);
}

/** From the sound line up, each on top of what shows below it. */
function words(p: OverlayPaint) {
  const { post } = p;
  const down = hasSearch(p) ? 2 : 0;
  // Runs upwards as a cursor: each part that shows moves it for the next, and a hidden part leaves
  // its place to the one above. Without a search bar, the sound stands at anchor - 14, the last
  // caption row at anchor - 41, and above two rows the name at anchor - 85.33.
  let baseline = anchor(p) - 15 + down;
  if (on(p, 'tiktok', 'sound')) {
    baseline += 1;
    icon(p, note, 19.1, baseline - 5, 14.1, { color: '#fff' });
    soundWords(p, 29.9, baseline, 174.5, TTI.sound);
    baseline -= 27;
  }
  if (on(p, 'tiktok', 'caption') && post.caption) {
    const { lines, tail, isCut } = captionIOS(p, p.d.W - 120);
    const first = baseline - LINE_IOS * (lines.length - 1);
    let end = 12;
    // After the loop `end` belongs to the last row, whose baseline is `baseline` again. That is
    // why the ellipsis and the tail can follow there.
    for (const [index, line] of lines.entries()) end = 12 + text(p, line, 12, first + LINE_IOS * index, TTI.caption);
    if (isCut) end += text(p, '…', end, baseline, CAPTION_PLAIN, 'left', KEPT);
    text(p, tail, end, baseline, TTI.more, 'left', KEPT);
    baseline = first - 24.33;
  }
  if (on(p, 'tiktok', 'name')) {
    // The badge's centre is 10.3 past the name and its half is 6, hence the 16.3 kept free.
    const name = ellipsize(p, shownName(p), TTI.name, textWidth(p.d) - (post.verified ? 16.3 : 0));
    const end = 12 + text(p, name, 12, baseline, TTI.name);
    if (post.verified) icon(p, verified, end + 10.3, baseline - 5.67, 12);
  }
}

/** The first two rows of the description, and what tells that there is more. */
function captionIOS(p: OverlayPaint, width: number): { lines: string[]; tail: string; isCut: boolean } {
  // Offsets count the untrimmed rows; only the text to draw loses its trailing space. "one two
  // three", broken into "one two " and "three", gives offsets 0 and 8, and the second row ends the
  // paragraph at 13.
  const rows = p.post.caption.split('\n').flatMap((paragraph) => {
    let start = 0;
    return breakParagraph(p, paragraph, TTI.caption, width).map((line) => {
      const rest = paragraph.slice(start);
      start += line.length;
      return { line: line.trimEnd(), rest, endsParagraph: start === paragraph.length };
    });
  });
  const [first, second] = rows;
  if (!first || rows.length <= 2) return { lines: rows.map(({ line }) => line), tail: '', isCut: false };
  // A blank second row is dropped and the tail follows the first: "Hi", "", "there" becomes a
  // single row "Hi" with the tail.
  const last = second?.line ? second : first;
  const above = last === first ? [] : [first.line];
  const tail = ` ${TIKTOK_WORDS.more[p.language]}`;
  const tailWidth = tw(p, tail, TTI.more);
  // A row that ends its paragraph stays whole if the tail fits behind it, and then has no ellipsis
  // although more paragraphs follow.
  if (last.endsParagraph && tw(p, last.line, TTI.caption) + tailWidth <= width) {
    return { lines: [...above, last.line], tail, isCut: false };
  }
  // Cuts from the rest of the paragraph, not from the broken row, so the text may run past the
  // word break. Ellipsis and tail have their width reserved: 10 and 40 of 300 leave 250.
  const cut = fitPrefix(p, last.rest, TTI.caption, width, tw(p, '…', TTI.caption) + tailWidth);
  return { lines: [...above, cut], tail, isCut: true };
}

function topBar(p: OverlayPaint) {
  const { d, language } = p;
  icon(p, live, 28, d.status + 22, 40);
  icon(p, search, d.W - 27.8, d.status + 22.2, 40);
  const left = 47.8;
  fadingStrip(p, { x: left, y: d.status, w: d.W - left, h: 48, fade: [left, 78.6] }, (ctx) => {
    // Tabs are laid from right to left until the next would end at or before the strip's left
    // edge. A label 60 wide is centred at 315.8, and the next one ends at 273.8.
    let right = 345.8;
    for (const tab of TOP_TABS) {
      if (right <= left) break;
      const label = TIKTOK_WORDS[tab][language];
      // Measured in the open tab's style for every tab, though the closed ones are drawn in
      // another.
      const width = tw(p, label, TTI.tabOn, ctx);
      const middle = right - width / 2;
      const style = tab === 'forYou' ? TTI.tabOn : TTI.tab;
      text(p, label, middle, d.status + 27.5, style, 'center', { ctx, always: true });
      if (tab === 'forYou') fillRr(ctx, '#fff', middle - 12, d.status + 40, 24, 2, 0.5);
      right -= width + 12;
    }
  });
}

export function tiktokChromeIOS(p: OverlayPaint) {
  const { ctx, d } = p;
  const navTop = tiktokNavTop(d);
  ctx.fillStyle = '#000';
  ctx.fillRect(0, navTop, d.W, d.H - navTop);
  statusBar(p);
  // Comes before the progress track, which lies on the bar's lowest 3 units and would be covered
  // by its fill.
  if (hasSearch(p)) searchBar(p, navTop);
  if (progressBar(p, 'tiktok')) {
    const track = { x: 12, y: navTop - 3, w: d.W - 24, h: 2 };
    fillRr(ctx, 'rgba(255,255,255,.12)', track.x, track.y, track.w, track.h, 1);
    p.moving.progress = { ...track, knob: 4 };
  }
  if (on(p, 'tiktok', 'nav')) navigation(p, navTop);
  gesturePill(p);
}

function searchBar(p: OverlayPaint, navTop: number) {
  const { ctx, d, language } = p;
  const middle = navTop - 36 + 18.17;
  ctx.fillStyle = 'rgba(56,57,60,.6)';
  ctx.fillRect(0, navTop - 36, d.W, 36);
  strokes(
    ctx,
    { width: 2 },
    [
      [22.9, middle + 2.7],
      [26.3, middle + 6.1],
    ],
    [
      [383.3, middle - 5.67],
      [389, middle],
      [383.3, middle + 5.67],
    ],
  );
  // The lens of the magnifier, whose handle is the first of the strokes above and begins just
  // outside this circle. No stroke style is set here, so it takes what the context holds after
  // `strokes`.
  circle(ctx, 19.1, middle - 1.1, 5.1);
  ctx.stroke();
  text(p, `${TIKTOK_WORDS.search[language]} · ${p.post.searchText}`, 32, navTop - 13.33, TTI.search);
}

function navigation(p: OverlayPaint, navTop: number) {
  const { ctx, d, language } = p;
  ctx.fillStyle = '#333';
  ctx.fillRect(0, navTop, d.W, 1 / 3);
  for (const { slot, file, word } of MENU) {
    const x = menuSlot(d, slot);
    icon(p, file, x, navTop + 18.4, 34, { color: '#f6f6f6' });
    text(p, TIKTOK_WORDS[word][language], x, navTop + 41.67, TTI.navLabel, 'center', KEPT);
  }
  // Slot 2 is the one that `MENU` leaves out.
  const [x, y] = [menuSlot(d, 2) + 0.2, navTop + 24.3];
  // The order matters: white comes last and covers the middle, so cyan shows only as an edge of
  // 4.3 on the left and red as one of 4 on the right.
  for (const [color, shift] of [
    ['#20d5ec', -4.3],
    ['#fa2d6c', 4],
    ['#fff', 0],
  ] as const) {
    fillRr(ctx, color, x - 37.7 / 2 + shift, y - 28.7 / 2, 37.7, 28.7, 10);
  }
  strokes(
    ctx,
    { color: '#000', width: 3 },
    [
      [x - 6, y],
      [x + 6, y],
    ],
    [
      [x, y - 6],
      [x, y + 6],
    ],
  );
}
