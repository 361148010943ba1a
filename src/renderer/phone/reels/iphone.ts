/*
 * Draws the iPhone's Reels screen, where the video runs under everything: reelsOverlayIOS puts the
 * post over it, and reelsChromeIOS adds the status bar, the rim of the glass bar and its tabs.
 * Most heights are fixed distances from the bottom of the screen, so a missing caption or progress
 * bar moves nothing else. The column of buttons is the exception, as it grows upwards by steps
 * that depend on the labels.
 */
import { avatar } from '../drawing/avatar.ts';
import { ellipsize, fitWords } from '../drawing/fit-text.ts';
import { icon, personDot } from '../drawing/icons.ts';
import { type OverlayPaint, on, progressBar } from '../drawing/paint.ts';
import { fillRr, rr, strokes, vgrad } from '../drawing/shapes.ts';
import { gesturePill, statusBar } from '../drawing/status-bar.ts';
import { KEPT, text, tw } from '../drawing/text.ts';
import { iosShadow, type OverlayTextStyle, shadow } from '../drawing/text-style.ts';
import { reelsGlass } from './glass.ts';
import home from './icons/home.svg';
import messages from './icons/messages.svg';
import reels from './icons/reels.svg';
import search from './icons/search.svg';
import { header } from './iphone-header.ts';
import { buttonsOf, firstParagraph, seal, storyRing } from './post.ts';
import { REELS_WORDS } from './words.ts';

const IGI = {
  count: { f: 'sf', size: 12, w: 590, color: 'rgb(248,249,249)', shadow: iosShadow('rgba(0,0,0,.65)', 4.5) },
  name: { f: 'sf', size: 14, w: 590, color: '#fff' },
  caption: { f: 'sf', size: 14, w: 400, color: '#fff', tagW: 590 },
  more: { f: 'sf', size: 14, w: 400, color: 'rgba(255,255,255,.7)' },
  follow: { f: 'sf', size: 14, w: 590, color: '#fff' },
  sub: { f: 'sf', size: 12, w: 400, color: 'rgba(255,255,255,.7)' },
} as const satisfies Record<string, OverlayTextStyle>;

const HALO = iosShadow('rgba(0,0,0,.65)', 4.5);

/** Each button's step up from what shows below it, the way down to its label, and its size. */
const RAIL = {
  like: { h: 70.6, lab: 34.27, size: 44 },
  comment: { h: 73, lab: 33.67, size: 40.6 },
  repost: { h: 75, lab: 37.67, size: 44 },
  share: { h: 72.5, lab: 32.67, size: 47 },
  save: { h: 69.5, lab: 33.17, size: 40 },
};

/** Of the tabs at the bottom. */
const K = 0.84;

/**
 * The first colour also fills the gradient before 0.16, and the last one what lies after 0.84.
 */
const STORY_COLORS = [
  [0.16, '#f8d046'],
  [0.26, '#f2a83a'],
  [0.35, '#ee8131'],
  [0.5, '#ea3a2e'],
  [0.64, '#ea3376'],
  [0.71, '#ea3391'],
  [0.78, '#dd2faf'],
  [0.84, '#d32dc5'],
] as const;

/** The middle of the buttons. */
const column = ({ d }: OverlayPaint) => d.W - 30.5;

export function reelsOverlayIOS(p: OverlayPaint) {
  const { ctx, d } = p;
  if (on(p, 'reels', 'shade')) {
    vgrad(p, d.H, d.H - 261, 'rgba(0,0,0,.2)');
    vgrad(p, 0, 150, 'rgba(0,0,0,.18)');
  }
  if (progressBar(p, 'reels')) {
    // Both bars keep the margins of 16: on a width of 390 the track is 358 wide and the bright
    // part 125.3.
    fillRr(ctx, 'rgba(255,255,255,.3)', 16, d.H - 99, d.W - 32, 2, 1);
    fillRr(ctx, '#fff', 16, d.H - 99, 0.35 * (d.W - 32), 2, 1);
  }
  buttons(p);
  if (on(p, 'reels', 'caption')) caption(p);
  // The ring widens the box, which places both the picture and the name. It counts even when the
  // picture is off, so the name stays where it was.
  const box = on(p, 'reels', 'ring') ? 43.7 : 36;
  const [x, y] = [16 + box / 2, d.H - 147 - box / 2];
  if (on(p, 'reels', 'avatar')) {
    if (on(p, 'reels', 'ring')) {
      // Half the stroke's width added to the radius gives 21.85, half of the box, so the ring just
      // touches its edges.
      storyRing(p, x, y, { reach: 21.85, radius: 20.875, width: 1.95, colors: STORY_COLORS });
    }
    avatar(p, x, y, 18);
  }
  if (on(p, 'reels', 'name')) nameRow(p, 16 + box + 8, y);
  if (on(p, 'reels', 'top')) header(p);
}

function buttons(p: OverlayPaint) {
  const { ctx, d } = p;
  const x = column(p);
  let y = d.H - 134;
  if (on(p, 'reels', 'more')) {
    // The shadow is canvas state, and without the restore it would stay on for what is drawn next.
    ctx.save();
    shadow(ctx, HALO);
    strokes(
      ctx,
      { width: 2 },
      [
        [x - 10, y - 4],
        [x + 10, y - 4],
      ],
      [
        [x - 10, y + 4],
        [x + 4, y + 4],
      ],
    );
    ctx.restore();
  }
  // buttonsOf answers from the top down, while y climbs from the dots, so the order is turned
  // round.
  for (const { part, file, label, isWord } of buttonsOf(p).toReversed()) {
    const { h, lab, size } = RAIL[part];
    // Without a label the step is 26 shorter. From 666, on a screen 800 high, a labelled save
    // button lands at 596.5 and a share button without a label at 550.
    y -= label ? h : h - 26;
    icon(p, file, x, y, size, { shadow: HALO });
    text(p, label, x, y + lab, IGI.count, 'center', { always: isWord });
  }
}

/** Always one line, which ends between two words. */
function caption(p: OverlayPaint) {
  const { first, hasMore } = firstParagraph(p);
  const room = p.d.W - 30.5 - 10 - 12 - 16;
  const baseline = p.d.H - 122.67;
  if (!hasMore && tw(p, first, IGI.caption) <= room) {
    text(p, first, 16, baseline, IGI.caption);
    return;
  }
  // A paragraph that is cut only because more follows keeps its words if the ellipsis fits too.
  // Otherwise whole words are dropped until there is room for it.
  const fits = tw(p, `${first} …`, IGI.caption) <= room;
  const head = fits ? first : fitWords(p, first, IGI.caption, room, tw(p, ' …', IGI.caption)).trimEnd();
  const end = 16 + text(p, head, 16, baseline, IGI.caption);
  text(p, ' …', end, baseline, IGI.more, 'left', KEPT);
}

/** The handle with its seal, the song under it, and the button that follows the longer of the two. */
function nameRow(p: OverlayPaint, left: number, y: number) {
  const { ctx, post, language } = p;
  const hasFollow = on(p, 'reels', 'follow');
  const follow = REELS_WORDS.follow[language];
  const box = tw(p, follow, IGI.follow) + 15.9;
  // Ends 8 short of the buttons. The follow button and its gap come off first, so a long handle or
  // song is shortened and never pushes the button into the column.
  const room = column(p) - 22 - 8 - left - (hasFollow ? box + 12.2 : 0);
  const song = on(p, 'reels', 'song') && post.song ? [post.artist, post.song].filter(Boolean).join(' · ') : '';
  // With a song below it the handle moves up, and the two lines share the middle that the handle
  // has when alone.
  const baseline = song ? y - 5.67 : y + 4.83;
  const sealRoom = post.verified ? 5.5 + 11.8 + (hasFollow ? 3.1 : 0) : 0;
  const width = text(p, ellipsize(p, post.handle, IGI.name, room - sealRoom), left, baseline, IGI.name);
  let end = left + width + 12.2;
  if (post.verified) {
    // The gap of 5.5 and half the seal's size lead to its middle. It hangs on the handle's
    // baseline, so it moves up with the handle.
    seal(p, left + width + 5.5 + 5.9, baseline - 4.83, 11.8, 12);
    end += 5.5 + 11.8 + 3.1;
  }
  if (song) {
    const under = y + 12.33;
    const g = under - 4.23;
    strokes(
      ctx,
      { color: IGI.sub.color, width: 1.5 },
      [
        [left + 1.75, g + 4.25],
        [left + 10.25, g - 4.25],
      ],
      [
        [left + 3.75, g - 4.25],
        [left + 10.25, g - 4.25],
        [left + 10.25, g + 2.25],
      ],
    );
    const songWidth = text(p, ellipsize(p, song, IGI.sub, room - 15.9), left + 15.9, under, IGI.sub);
    // With a handle 80 wide, no seal and a song 100 wide, the ends are left + 92.2 and left +
    // 128.1, so the button starts at the second.
    end = Math.max(end, left + 15.9 + songWidth + 12.2);
  }
  if (!hasFollow) return;
  // Moved in by half of the 1.25 stroke, which keeps the outer edge at box by 24.7.
  rr(ctx, end + 0.625, y - 24.7 / 2 + 0.625, box - 1.25, 24.7 - 1.25, 6.4);
  ctx.strokeStyle = 'rgba(255,255,255,.3)';
  ctx.lineWidth = 1.25;
  ctx.stroke();
  text(p, follow, end + box / 2, y + 5, IGI.follow, 'center', KEPT);
}

export function reelsChromeIOS(p: OverlayPaint) {
  const { ctx, d } = p;
  statusBar(p);
  glassRim(p);
  if (on(p, 'reels', 'nav')) {
    const y = d.H - 52;
    // The tabs are about 56.8 apart, counted from the one in the middle, which is index 2.
    const x = (index: number) => d.W / 2 + (index - 2) * 67.6 * K;
    // The pale pill marks the second tab, and is drawn before the icons so that it lies behind
    // them.
    fillRr(ctx, 'rgba(255,255,255,.2)', x(1) - 38.9 * K, y - 24.75 * K, 77.8 * K, 49.5 * K, 24.75 * K);
    for (const [index, file] of [home, reels, messages, search].entries()) icon(p, file, x(index), y, 24 * K);
    personDot(ctx, x(4), y - 0.3, 12 * K);
  }
  gesturePill(p);
}

function glassRim({ ctx, d }: OverlayPaint) {
  const { x, y, w, h } = reelsGlass(d);
  const rim = ctx.createLinearGradient(x, 0, x + w, 0);
  // The share of the width that one round end takes, about 0.084. The rim goes from dark to light
  // within it and stays light along the straight part.
  const end = h / 2 / w;
  rim.addColorStop(0, 'rgba(0,0,0,.6)');
  rim.addColorStop(end, 'rgba(255,255,255,.42)');
  rim.addColorStop(1 - end, 'rgba(255,255,255,.42)');
  rim.addColorStop(1, 'rgba(0,0,0,.6)');
  rr(ctx, x + 0.5, y + 0.5, w - 1, h - 1, (h - 1) / 2);
  ctx.strokeStyle = rim;
  ctx.lineWidth = 1;
  ctx.stroke();
}
