/*
 * Paints the Shorts interface of the iPhone in two passes, the overlay on the clip and the chrome
 * below it. Most places are counted up from shortsBottom. The pills are worked out first, because
 * having at least one lifts the title, channel and search pill by 36. Texts that could run too far
 * are cut to a room computed from the parts beside them, so a change to a padding has to be made
 * in the room and in the drawing alike.
 */
import { youtubeLikes } from '../counts/system-counts.ts';
import { avatar } from '../drawing/avatar.ts';
import { ellipsize, midEllipsize } from '../drawing/fit-text.ts';
import { icon, personDot } from '../drawing/icons.ts';
import { type OverlayPaint, on, progressBar } from '../drawing/paint.ts';
import { circle, fillCircle, fillRr, strokes, vgrad } from '../drawing/shapes.ts';
import { gesturePill, statusBar } from '../drawing/status-bar.ts';
import { KEPT, text, tw } from '../drawing/text.ts';
import { iosShadow, type OverlayTextStyle } from '../drawing/text-style.ts';
import { shortsBottom } from '../geometry/phones.ts';
import { chatIcon, createIcon } from './drawn-icons.ts';
import home from './icons/home.svg';
import note from './icons/note.svg';
import search from './icons/search.svg';
import shorts from './icons/shorts.svg';
import { buttonsOf, searchLine, songLine, soundPicture, title } from './post.ts';
import { SHORTS_WORDS } from './words.ts';

const YTI = {
  label: { f: 'sf', size: 12, w: 590, color: '#fff', shadow: iosShadow('rgba(0,0,0,.9)', 6) },
  handle: { f: 'sf', size: 14, w: 590, color: '#fff' },
  title: { f: 'sf', size: 14, w: 400, color: '#fff' },
  sub: { f: 'sf', size: 12, w: 590, color: '#0f0f0f' },
  pill: { f: 'sf', size: 12, w: 590, color: '#fff' },
  search: { f: 'sf', size: 12, w: 590, color: '#fff' },
} as const satisfies Record<string, OverlayTextStyle>;

const ICON_SIZE = { like: 25.4, comment: 24.6, save: 23.5, share: 23.4, remix: 25 };
const ICON_SHADOW = iosShadow('rgba(0,0,0,.3)', 6);

export function shortsOverlayIOS(p: OverlayPaint) {
  const { d, post } = p;
  const bottom = shortsBottom(d);
  /** The right limit of the texts. */
  const right = d.W - 64;
  const pills = pillsOf(p);
  const up = pills.length ? 36 : 0;
  if (on(p, 'shorts', 'shade')) {
    vgrad(p, 0, 180, 'rgba(0,0,0,.5)');
    vgrad(p, bottom, bottom - 195, 'rgba(0,0,0,.3)');
  }
  if (on(p, 'shorts', 'top')) topButtons(p);
  buttons(p, d.W - 32, bottom);
  drawPills(p, pills, right, bottom - 42);
  // The text starts at 16, so its room is the right limit less those 16.
  if (on(p, 'shorts', 'title')) text(p, title(p, YTI.title, right - 16), 16, bottom - 20 - up, YTI.title);
  // The y is the middle of the row: 58 above the bottom without pills, 94 with them.
  if (on(p, 'shorts', 'channel')) channel(p, right, bottom - 42 - up - 16);
  if (on(p, 'shorts', 'search') && post.searchText) searchPill(p, bottom - 114 - up);
  if (progressBar(p, 'shorts')) {
    const { ctx } = p;
    ctx.fillStyle = 'rgba(113,113,113,.6)';
    // Both colours let the clip through, so the track begins where the played 15% ends;
    // overlapping them would tint the played part.
    ctx.fillRect(d.W * 0.15, bottom - 2, d.W * 0.85, 2);
    ctx.fillStyle = 'rgba(255,255,255,.8)';
    ctx.fillRect(0, bottom - 2, d.W * 0.15, 2);
  }
}

function topButtons(p: OverlayPaint) {
  const { ctx, d } = p;
  const y = d.status + 24;
  ctx.save();
  // Makes the whole group slightly see-through; the restore at the end keeps this from reaching
  // the buttons drawn next.
  ctx.globalAlpha = 0.96;
  chatIcon(ctx, d.W - 126, y + 0.5);
  icon(p, search, d.W - 78, y, 27);
  for (const right of [36, 30, 24]) fillCircle(ctx, '#fff', d.W - right, y, 2);
  ctx.restore();
}

/** Those that show close up toward the bottom. */
function buttons(p: OverlayPaint, x: number, bottom: number) {
  const { ctx, post, language } = p;
  const shown = buttonsOf(p).filter(({ part }) => on(p, 'shorts', part));
  for (const [index, { part, file, label, isWord }] of shown.entries()) {
    // Counted from the last shown button, which stays at 103 above the bottom. With three showing
    // they lie 223, 163 and 103 above it.
    const y = bottom - 103 - (shown.length - 1 - index) * 60;
    icon(p, file, x, y, ICON_SIZE[part], { shadow: ICON_SHADOW });
    // A remix count above zero takes the place of the word, and then the label no longer counts as
    // a word for `always`.
    const isCount = part === 'remix' && post.remixes > 0;
    const words = isCount ? youtubeLikes(post.remixes, language) : label;
    text(p, midEllipsize(p, words, YTI.label, 64), x, y + 27, YTI.label, 'center', { always: isWord && !isCount });
  }
  if (!on(p, 'shorts', 'sound')) return;
  fillRr(ctx, '#fff', x - 16, bottom - 36 - 16, 32, 32, 8.5);
  soundPicture(p, x - 14, bottom - 36 - 14, 28, 6.5);
}

interface Pill {
  words: string;
  isSong: boolean;
}

/**
 * Related comes before the song, which is also their order from left to right. An empty text gives
 * no pill, so an empty list means that nothing is lifted.
 */
function pillsOf(p: OverlayPaint): Pill[] {
  const pills: Pill[] = [];
  if (on(p, 'shorts', 'related') && p.post.related) pills.push({ words: p.post.related, isSong: false });
  if (on(p, 'shorts', 'pill') && p.post.song) pills.push({ words: songLine(p), isSong: true });
  return pills;
}

function drawPills(p: OverlayPaint, pills: readonly Pill[], right: number, top: number) {
  const { ctx } = p;
  // Two pills get 115 each for their words. A single one gets all up to the right limit: 16 + 25 +
  // room + 12 comes to exactly `right`.
  const room = pills.length > 1 ? 115 : right - 16 - 25 - 12;
  let left = 16;
  for (const { words, isSong } of pills) {
    const shown = ellipsize(p, words, YTI.pill, room);
    // Cut words count as the full room, not as their measured width, so a shortened pill has a
    // steady size.
    const width = 25 + (shown === words ? tw(p, words, YTI.pill) : room) + 12;
    fillRr(ctx, 'rgba(255,255,255,.2)', left, top, width, 24, 12);
    if (isSong) icon(p, note, left + 15, top + 12, 12);
    else {
      // A small triangle pointing right marks the related pill where the song has its note.
      ctx.beginPath();
      ctx.moveTo(left + 11.6, top + 7.6);
      ctx.lineTo(left + 19.7, top + 12);
      ctx.lineTo(left + 11.6, top + 16.4);
      ctx.fillStyle = '#fff';
      ctx.fill();
    }
    text(p, shown, left + 25, top + 16, YTI.pill);
    left += width + 8;
  }
}

function channel(p: OverlayPaint, right: number, y: number) {
  const { ctx, post, language } = p;
  avatar(p, 32, y, 16);
  const label = SHORTS_WORDS.subscribe[language];
  const hasButton = on(p, 'shorts', 'subscribe');
  // Measured before the handle is drawn, because the handle may take only what the button leaves.
  const button = Math.ceil(tw(p, label, YTI.sub)) + 24;
  const room = right - 56 - (hasButton ? button + 8 : 0);
  const handle = `@${post.handle}`;
  const shown = ellipsize(p, handle, YTI.handle, room);
  const width = text(p, shown, 56, y + 5, YTI.handle);
  if (!hasButton) return;
  // For a cut handle the room is used instead of the drawn width, which puts the button's right
  // edge exactly on `right`. A whole handle has the button 8 behind it.
  const left = 56 + (shown === handle ? Math.ceil(width) : room) + 8;
  fillRr(ctx, '#fff', left, y - 16, button, 32, 16);
  text(p, label, left + 12, y + 4, YTI.sub, 'left', KEPT);
}

function searchPill(p: OverlayPaint, top: number) {
  const { ctx } = p;
  // Leaves 214 for the words, so that with 35 before and 11 after them the pill grows to 260 at
  // most.
  const line = ellipsize(p, searchLine(p), YTI.search, 260 - 35 - 11);
  fillRr(ctx, 'rgba(46,46,46,.69)', 16, top, 35 + Math.ceil(tw(p, line, YTI.search)) + 11, 32, 16);
  const [x, y, r] = [35.25, top + 15.25, 5.95];
  // The handle of the magnifying glass starts on the rim of its circle at 45 degrees: 5.95 × 0.707
  // is about 4.2 right of and below the centre.
  strokes(ctx, { width: 1.5 }, [
    [x + r * Math.SQRT1_2, y + r * Math.SQRT1_2],
    [42.7, top + 22.7],
  ]);
  circle(ctx, x, y, r);
  ctx.stroke();
  text(p, line, 51, top + 19.33, YTI.search);
}

export function shortsChromeIOS(p: OverlayPaint) {
  const { ctx, d } = p;
  const bottom = shortsBottom(d);
  ctx.fillStyle = '#0f0f0f';
  ctx.fillRect(0, bottom, d.W, d.H - bottom);
  ctx.fillStyle = '#3f3f3f';
  // A hairline on the top edge of the bar, painted after the fill that would hide it.
  ctx.fillRect(0, bottom, d.W, 1);
  statusBar(p);
  if (on(p, 'shorts', 'nav')) {
    const y = bottom + 32.3;
    // Four places 100 apart and centred on the phone: on a width of 390 they are 45, 145, 245 and
    // 345.
    const x = (index: number) => d.W / 2 - 150 + 100 * index;
    icon(p, home, x(0), y + 0.9, 25.6, { color: '#f1f1f1' });
    icon(p, shorts, x(1), y, 24.6, { color: '#f1f1f1' });
    createIcon(ctx, x(2), y);
    personDot(ctx, x(3) - 0.2, y + 0.2, 12.5, 1);
  }
  gesturePill(p);
}
