/*
 * Draws the Android phone's Reels screen on a canvas: reelsOverlay puts the post's buttons, words
 * and title over the video, and reelsChrome paints the status bar and the bar of tabs. The overlay
 * is laid out from the bottom up, and a progress bar raises the edge that both the buttons and the
 * words start from. Some parts give up their room when they are off and others keep it. Texts are
 * measured in the style they are drawn in, so that what follows one starts where it ends.
 */
import { avatar } from '../drawing/avatar.ts';
import { breakLines, ellipsize, fitPrefix } from '../drawing/fit-text.ts';
import { icon } from '../drawing/icons.ts';
import { type OverlayPaint, on, progressBar, soundCover } from '../drawing/paint.ts';
import { fillRr, rr, strokes, vgrad } from '../drawing/shapes.ts';
import { gesturePill, statusBar } from '../drawing/status-bar.ts';
import { KEPT, middleBase, text, tw } from '../drawing/text.ts';
import type { OverlayShadow, OverlayTextStyle } from '../drawing/text-style.ts';
import { fromRight, type PhoneModel, px, reelsBackground, reelsBottom, reelsTop } from '../geometry/phones.ts';
import camera from './icons/camera.svg';
import home from './icons/home.svg';
import messages from './icons/messages.svg';
import more from './icons/more.svg';
import note from './icons/note.svg';
import reels from './icons/reels.svg';
import search from './icons/search.svg';
import { buttonsOf, firstParagraph, seal, storyRing } from './post.ts';
import { REELS_WORDS } from './words.ts';

const SHADOW: OverlayShadow = ['rgba(0,0,0,.15)', 0, 0, 8];

const STYLES = {
  count: { f: 'ig', size: 12, w: 600, color: '#fff', shadow: SHADOW, track: -0.02 },
  name: { f: 'ig', size: 14, w: 700, color: '#fff', shadow: SHADOW },
  caption: { f: 'ig', size: 14, w: 400, color: '#fff', tagColor: 'rgba(255,255,255,.7)', shadow: SHADOW },
  more: { f: 'ig', size: 14, w: 400, color: 'rgba(255,255,255,.7)', shadow: SHADOW },
  audio: { f: 'ig', size: 12, w: 400, color: '#fff', shadow: SHADOW },
  follow: { f: 'ig', size: 14, w: 600, color: '#fff', track: -0.025 },
  title: { f: 'ig', size: 20, w: 700, color: '#fff', shadow: SHADOW },
} as const satisfies Record<string, OverlayTextStyle>;

/**
 * From one caption line's baseline to the next. Both words and drawCaption count with it, so the
 * name stays clear of a caption of two lines.
 */
const LINE = px(44);
/** The middle of the buttons. */
const column = (phone: PhoneModel) => phone.W - 8 - 22;
/**
 * Counted from the left margin of 16: the caption wraps at this width, and the sound line is
 * clipped to it.
 */
const captionBox = (phone: PhoneModel) => phone.W - px(179);

export function reelsOverlay(p: OverlayPaint) {
  const { ctx, d } = p;
  const [top, end] = [reelsTop(d), reelsBottom(d)];
  if (on(p, 'reels', 'shade')) {
    vgrad(p, end, end - 261, 'rgba(0,0,0,.2)');
    vgrad(p, top, top + 55, 'rgba(0,0,0,.18)');
  }
  let bottom = end;
  if (progressBar(p, 'reels')) {
    bottom -= px(26);
    // The dark strip goes first because the others lie on it, one of them half clear. On a width
    // of 400 they cover 140 to 240 and 0 to 140.
    for (const [color, from, to] of [
      ['#363636', 0, 1],
      ['rgba(255,255,255,.3)', 0.35, 0.6],
      ['#a8a8a8', 0, 0.35],
    ] as const) {
      ctx.fillStyle = color;
      ctx.fillRect(d.W * from, end - px(8), d.W * (to - from), px(7));
    }
  }
  buttons(p, bottom);
  words(p, bottom);
  if (on(p, 'reels', 'top')) header(p);
}

/** The sound's picture and the dots keep their room when they don't show. */
function buttons(p: OverlayPaint, bottom: number) {
  const { ctx, d } = p;
  const x = column(d);
  const slot = bottom - px(42) - px(79);
  if (on(p, 'reels', 'art')) {
    const size = px(70.5);
    const [left, top] = [x - size / 2, slot + px(79) / 2 - size / 2];
    fillRr(ctx, '#fff', left, top, size, size, px(9));
    // The clip rounds the picture's corners, and has to be undone before the dots and buttons,
    // which lie outside it.
    ctx.save();
    rr(ctx, left + px(4.5), top + px(4.5), size - px(9), size - px(9), px(4.5));
    ctx.clip();
    const cover = soundCover(p);
    if (cover) ctx.drawImage(cover, left + px(4.5), top + px(4.5), size - px(9), size - px(9));
    else avatar(p, x, top + size / 2, size);
    ctx.restore();
  }
  const dots = slot - px(21) - 44;
  if (on(p, 'reels', 'more')) icon(p, more, x, dots + 22, 44);
  const shown = buttonsOf(p);
  // A button without a label takes less room, so those above it move down.
  const height = (label: string) => 44 + px(label ? 62 : 21);
  // The heights are summed first so that the drawing can go from the top down and still end
  // exactly at the dots. The loop has to step by the same height.
  let top = dots - shown.reduce((sum, { label }) => sum + height(label), 0);
  for (const { file, label, isWord } of shown) {
    icon(p, file, x, top + 22, 44);
    text(p, label, x, top + 44 + px(32), STYLES.count, 'center', { always: isWord });
    top += height(label);
  }
}

/** From the sound line up, each on top of what shows below it. */
function words(p: OverlayPaint, from: number) {
  let bottom = from - px(37);
  if (on(p, 'reels', 'audio')) {
    audioLine(p, bottom - px(10));
    bottom -= px(44);
  }
  if (on(p, 'reels', 'caption') && p.post.caption) {
    const lines = drawCaption(p, bottom - px(10));
    // The baseline passed above is that of the last line, so each further line raises what comes
    // next by one LINE: a caption of two lines takes px(74) + px(44).
    bottom -= px(74) + LINE * (lines - 1);
  }
  const y = bottom - px(56.5);
  if (on(p, 'reels', 'avatar')) {
    const x = on(p, 'reels', 'ring') ? px(99.5) : 16 + 18;
    if (on(p, 'reels', 'ring')) {
      const colors = [
        [0, '#ffc300'],
        [0.45, '#ff1f4b'],
        [1, '#d300c5'],
      ] as const;
      // A stroke lies half on each side of its path, so the radius is px(2.5) short of the outer
      // edge at px(57.5).
      storyRing(p, x, y, { reach: 22, radius: px(57.5) - px(2.5), width: px(5), colors });
    }
    avatar(p, x, y, 18);
  }
  if (on(p, 'reels', 'name')) handle(p, y);
}

function audioLine(p: OverlayPaint, baseline: number) {
  const { ctx, d, post, language } = p;
  // A song without an artist is put under the handle, and a post without a song gets the handle
  // with the words for original audio.
  const line = post.song
    ? `${post.artist || post.handle} · ${post.song}`
    : `${post.handle} · ${REELS_WORDS.original[language]}`;
  icon(p, note, 16 + 6, baseline - 4, 12);
  ctx.save();
  ctx.beginPath();
  // A long line is cut off at the box's edge, without an ellipsis. The text starts 17 to the right
  // of the clip's edge, so it has that much less than the box.
  ctx.rect(16, baseline - 20, captionBox(d), 30);
  ctx.clip();
  text(p, line, 16 + 12 + 5, baseline, STYLES.audio);
  ctx.restore();
}

/** One line, whose end may run over into a second one. Answers how many there are. */
function drawCaption(p: OverlayPaint, baseline: number): number {
  const { lines, isCut } = oneLineCaption(p);
  for (const [index, line] of lines.entries()) {
    const y = baseline - LINE * (lines.length - 1 - index);
    if (!isCut || index < lines.length - 1) {
      text(p, line, 16, y, STYLES.caption);
      continue;
    }
    // The ellipsis came with the line for measuring and wrapping. It is taken off here to be drawn
    // again in its paler style, right after the words.
    const head = line.replace(/\s*…$/, '');
    const end = 16 + text(p, head, 16, y, STYLES.caption);
    // When the ellipsis alone wrapped onto the last line, head is empty and no space goes before
    // it.
    text(p, head ? ' …' : '…', end, y, STYLES.more, 'left', KEPT);
  }
  return lines.length;
}

function oneLineCaption(p: OverlayPaint): { lines: string[]; isCut: boolean } {
  const { first, hasMore } = firstParagraph(p);
  const box = captionBox(p.d);
  // A cut caption may be px(32) wider than the box, ellipsis included, and that surplus is what
  // wraps onto the second line.
  const cutAt = box + px(32);
  const isCut = hasMore || tw(p, first, STYLES.caption) > box;
  let line = first;
  if (isCut) {
    // A short paragraph with more after it keeps its words. With a box of 240, a cutAt of 252, a
    // text of 238 and an ellipsis of 10, the 248 fit uncut but are wider than the box.
    const fits = tw(p, `${first} …`, STYLES.caption) <= cutAt;
    line = `${fits ? first : fitPrefix(p, first, STYLES.caption, cutAt, tw(p, ' …', STYLES.caption))} …`;
  }
  return { lines: breakLines(p, line, STYLES.caption, box).map((part) => part.trimEnd()), isCut };
}

function handle(p: OverlayPaint, y: number) {
  const { d, post, language } = p;
  const hasFollow = on(p, 'reels', 'follow');
  const followWidth = tw(p, REELS_WORDS.follow[language], STYLES.follow) + 2 * px(34.5);
  const left = px(on(p, 'reels', 'ring') ? 157 : 137) + 8;
  const sealRoom = post.verified ? px(13) + px(33) : 0;
  // What is left between the name's start and the buttons, once the follow button with its gap and
  // the seal are taken off. Only the handle is shortened to fit; the button keeps its full width.
  const room = column(d) - 22 - 8 - left - (hasFollow ? followWidth + px(35) : 0) - sealRoom;
  let end = left + text(p, ellipsize(p, post.handle, STYLES.name, room), left, y + px(12.5), STYLES.name);
  if (post.verified) {
    seal(p, end + px(13) + px(16.5), y, px(33));
    end += px(13) + px(33) + px(2);
  }
  if (hasFollow) drawFollow(p, end + px(35), y + px(2.5), followWidth);
}

function drawFollow(p: OverlayPaint, left: number, middle: number, width: number) {
  const { ctx, language } = p;
  const line = px(2);
  // Moved in by half the line's width on each side, so that the outer edge of the stroke is
  // exactly width by px(76).
  rr(ctx, left + line / 2, middle - px(38) + line / 2, width - line, px(76) - line, 8);
  ctx.strokeStyle = '#fff';
  ctx.lineWidth = line;
  ctx.stroke();
  const baseline = middleBase(p, middle, STYLES.follow);
  text(p, REELS_WORDS.follow[language], left + width / 2, baseline, STYLES.follow, 'center', KEPT);
}

function header(p: OverlayPaint) {
  const { ctx, d, language } = p;
  const y = reelsTop(d) + 28.4;
  text(p, REELS_WORDS.reels[language], 16, y + 8.17, STYLES.title, 'left', KEPT);
  // The arrow has its own place, whatever the title's width in the chosen language.
  const x = fromRight(d, 333.7);
  strokes(ctx, { width: px(4) }, [
    [x - px(11), y - px(5)],
    [x, y + px(5)],
    [x + px(11), y - px(5)],
  ]);
  icon(p, camera, d.W - 8 - 24, y, 24);
}

export function reelsChrome(p: OverlayPaint) {
  const { ctx, d } = p;
  const bottom = reelsBottom(d);
  statusBar(p, reelsBackground(d));
  ctx.fillStyle = reelsBackground(d);
  ctx.fillRect(0, bottom, d.W, d.H - bottom);
  ctx.fillStyle = 'rgb(37,41,46)';
  ctx.fillRect(0, bottom - px(1), d.W, px(1));
  if (on(p, 'reels', 'nav')) {
    // The middle of one of five equal slots: on a width of 400 they are 40, 120, 200, 280 and 360.
    // The four icons take the first ones, and the user's picture the last.
    const slot = (index: number) => ((index + 0.5) * d.W) / 5;
    for (const [index, file] of [home, reels, messages, search].entries()) icon(p, file, slot(index), bottom + 24, 24);
    avatar(p, slot(4), bottom + 24, 15);
  }
  gesturePill(p);
}
