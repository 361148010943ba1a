/*
 * Checks the timeline's gestures as plain functions, without a real pointer. A press is made from
 * a sample project, a gesture is built on it and made-up travels are fed to it; the steps it
 * answers are compared by starts, rows and drawn offsets. Where nothing may change, the result has
 * to be the very project of the press, because dragBlock tells an edit from none by identity. Some
 * tests send several travels to one gesture, which remembers the earlier ones, so the order of
 * those calls matters.
 */
import { expect, test } from 'vitest';
import { pinRows } from '../../../../shared/edits/pin-rows.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { findItem } from '../../../../shared/project/queries.ts';
import { sampleClip, sampleOverlay, sampleProject, sampleText } from '../../../../shared/project/samples.ts';
import { placeRows, shownRows } from '../layout/rows.ts';
import { changeRow } from './change-row.ts';
import { boxBetween, itemsIn } from './marquee.ts';
import { moveAlong } from './move-along.ts';
import { moveGroup } from './move-group.ts';
import type { Press, Travel } from './press.ts';
import { reorder } from './reorder.ts';
import { trimBlock } from './trim.ts';

/**
 * The expected starts below rest on clips of 10 s that lie end to end from 0 to 30.
 */
const three = [sampleClip({ id: 'a' }), sampleClip({ id: 'b', start: 10 }), sampleClip({ id: 'c', start: 20 })];

/**
 * Rows are pinned as dragBlock pins them. Snapping is off and the playhead far away, so a block
 * goes exactly where it is carried unless a test asks otherwise.
 */
function press(given: Partial<Project> = {}, how: Partial<Press> = {}): Press {
  const project = pinRows(sampleProject({ video: three, ...given }));
  return { project, zoom: 26, playhead: 100, snapOn: false, magnet: false, ...how };
}
const travel = (seconds: number, down = 0, y = 0): Travel => ({ seconds, down, y });

function entry({ project }: Press, id: string) {
  const found = findItem(project, id);
  if (!found) throw new Error(`There is no ${id}`);
  return found;
}
const starts = (project: Project) => Object.fromEntries(project.video.map(({ id, start }) => [id, start]));

const text = (start: number, duration = 1) => ({ texts: [sampleText({ start, duration })] });

// At zoom 26 the first text, carried to 3, is 0.19 s or 4.94 px from the playhead. In the second
// case 0.5 s at zoom 16 is 8 px, already too far. In the third the text wants 2.8 and ends at 3.8,
// which is 7.8 px short of 4.1, so its start is pulled to 3.1.
test.each([
  ['to the playhead from 5 px away', 1, { playhead: 3.19 }, 2, 3.19],
  ['not from 8 px away', 1, { playhead: 3.5, zoom: 16 }, 2, 3],
  ['by its end, when that is nearer', 1, { playhead: 4.1 }, 1.8, 3.1],
  ['not while snapping is off', 1, { playhead: 3.19, snapOn: false }, 2, 3],
])('a block sticks %s', (_, start, how, seconds, expected) => {
  const at = press({ ...text(start), video: [] }, { snapOn: true, ...how });
  const { result } = moveAlong(at, entry(at, 'text').item)(travel(seconds));
  expect(result.texts[0]?.start).toBeCloseTo(expected);
});

// The other clips fill 10 to 30. Wanted at 11, the clip is nearer to 0 than to 30 and stays;
// wanted at 20, it is 10 s from 30 but 20 s from 0, so it goes behind c.
test.each([
  [11, { a: 0, b: 10, c: 20 }],
  [20, { a: 30, b: 10, c: 20 }],
  [40, { a: 40, b: 10, c: 20 }],
])('without the magnet, a clip that wants to start at %i s takes the nearest free place', (seconds, expected) => {
  const at = press();
  const { result } = moveAlong(at, entry(at, 'a').item)(travel(seconds));
  expect(starts(result)).toEqual(expected);
  expect(result === at.project).toBe(seconds === 11);
});

test('with the magnet, a clip passes others at their middles and hangs on the pointer', () => {
  const at = press({}, { magnet: true });
  // The pointer pressed at 1 s. It passes b beyond 15 s, the clip's own 10 s and half of b: travel
  // 13 brings it to 14, travel 15 to 16.
  const gesture = reorder(at, ['a'], 'a', 1);
  expect(gesture(travel(13)).result).toBe(at.project);
  const passed = gesture(travel(15));
  expect(starts(passed.result)).toEqual({ b: 0, a: 10, c: 20 });
  // The clip already starts at 10 in the shown project, so only 5 of the 15 s travelled are left
  // to draw.
  expect(passed.held).toEqual({ ids: ['a'], dx: 5 * 26, dy: 0 });
  expect(starts(gesture(travel(99)).result)).toEqual({ b: 0, c: 10, a: 20 });
  // This goes back from the last place to the first in a single step, and must end at the same
  // object, not an equal copy.
  expect(gesture(travel(0)).result).toBe(at.project);
});

test('clips that are selected together change places together, with their captions and what lies over them', () => {
  const captions = three.map(({ id, start }) => ({ id: `on ${id}`, start: start + 4, duration: 2, text: 'So' }));
  const at = press({ ...text(11), captions }, { magnet: true });
  // The 10 s of b lie ahead of the pressed c, so the search uses 21 - 10 plus the travel. The
  // middle of a is at 5: travel -5 gives 6 and changes nothing, -7 gives 4 and passes it.
  const gesture = reorder(at, ['b', 'c', 'text'], 'c', 21);
  expect(gesture(travel(-5)).result).toBe(at.project);
  const { result, held } = gesture(travel(-7));
  expect(starts(result)).toEqual({ b: 0, c: 10, a: 20 });
  expect(result.captions.map(({ id, start }) => [id, start])).toEqual([
    ['on b', 4],
    ['on c', 14],
    ['on a', 24],
  ]);
  // The text takes the same step as c, which went from 20 to 10.
  expect(result.texts[0]?.start).toBe(1);
  expect(held?.dx).toBe(3 * 26);
});

test('a long selection passes the next clip when the pressed one does', () => {
  // Only the pressed clip's length counts: 10 + 5 = 15 is passed at 16. With both lengths the
  // limit would be 25.
  const gesture = reorder(press({}, { magnet: true }), ['a', 'b'], 'a', 1);
  expect(starts(gesture(travel(15)).result)).toEqual({ c: 0, a: 10, b: 20 });
});

test('a group moves by one step, and stops where it would leave the timeline', () => {
  const at = press({ ...text(3), video: [sampleClip({ id: 'a', start: 5 })] });
  const gesture = moveGroup(at, entry(at, 'a').item, ['a', 'text']);
  expect(gesture(travel(-2)).result.texts[0]?.start).toBe(1);
  // A step of -4 would put the text at -1, so the group keeps the -2 of the move before.
  const stopped = gesture(travel(-4)).result;
  expect([stopped.texts[0]?.start, stopped.video[0]?.start]).toEqual([1, 3]);
  expect(gesture(travel(0)).result).toBe(at.project);
});

test('a trimmed clip stops at its neighbour, or makes room for itself with the magnet', () => {
  const trim = (magnet: boolean, edge: 'start' | 'end', seconds: number) => {
    const at = press({}, { magnet });
    return starts(trimBlock(at, entry(at, 'a').item, edge)(travel(seconds)).result);
  };
  expect(trim(false, 'end', 3)).toEqual({ a: 0, b: 10, c: 20 });
  expect(trim(true, 'end', 3)).toEqual({ a: 0, b: 13, c: 23 });
  // Trimming the start leaves the gap before the clip open, even with the magnet.
  expect(trim(true, 'start', 3)).toEqual({ a: 3, b: 10, c: 20 });
});

/** Drags a block from the middle of its row to a height, and says where it then is. */
function dragOff(given: Partial<Project>, id: string, to: (rowTop: (id: string) => number) => number, seconds = 0) {
  const at = press(given);
  const rows = placeRows(shownRows(at.project, { dropping: false, pressed: null }), {});
  const found = entry(at, id);
  const own = rows.find((row) => row.kind === (found.lane === 'video' ? 'video' : 'visual'));
  if (!own) throw new Error('The block has no row');
  const gesture = changeRow(at, found, own, rows, moveAlong(at, found.item));
  const pressedAt = own.top + own.height / 2;
  const y = to((row) => rows.find(({ id }) => id === row)?.top ?? Number.NaN);
  // A first move straight sideways settles the axis as along the row, so the travel down or up
  // that follows can no longer lift the block.
  if (seconds) gesture(travel(seconds, 0, pressedAt));
  const step = gesture(travel(seconds, y - pressedAt, y));
  const landed = findItem(step.result, id);
  return { at, step, lands: landed && [landed.lane, 'row' in landed.item ? landed.item.row : undefined] };
}

test('blocks change rows when they are dragged off theirs', () => {
  const above = dragOff(text(3), 'text', () => -5);
  // Above the top row a new layer is offered, drawn half a row higher than that row, hence -19.
  // The shown project stays as pressed; only the held offset moves the block.
  expect(above.lands).toEqual(['texts', 1]);
  expect(above.step).toMatchObject({ shown: above.at.project, held: { target: null, dx: 0, dy: -19 } });

  const onText = dragOff(text(3), 'a', (top) => top('visual-1') + 5);
  expect(onText.lands).toEqual(['overlays', 0]);
  // The text is in the way, so the clip is to land behind it.
  expect(onText.step.held).toMatchObject({ dx: 4 * 26, target: 'visual-1' });

  // The overlay starts behind the last clip, which ends at 30.
  const picture = { overlays: [sampleOverlay({ start: 31 })] };
  expect(dragOff(picture, 'overlay', (top) => top('v1') + 5).lands).toEqual(['video', undefined]);
  // A text has no picture, so the main track is no target and it keeps its layer.
  expect(dragOff(text(3), 'text', (top) => top('v1') + 5).lands).toEqual(['texts', 0]);
  expect(dragOff(text(3), 'text', () => -5, 1).lands).toEqual(['texts', 0]);

  // With three layers in use no further one is offered, so the drag goes on along the row and
  // names no target.
  const full = [0, 1, 2].map((row) => sampleText({ id: `text${row}`, row }));
  expect(dragOff({ texts: full }, 'text2', () => -50).step.held?.target).toBeUndefined();
});

test('the last clip stays on the main track', () => {
  const { at, step } = dragOff({ video: [sampleClip({ id: 'a' })] }, 'a', () => -5);
  expect(step).toMatchObject({ refused: true, result: at.project });
});

test('a marquee takes what it touches, not the sound of clips', () => {
  const project = sampleProject({ video: three, captions: [{ id: 'caption', start: 12, duration: 1, text: 'So' }] });
  const rows = placeRows(shownRows(project, { dropping: false, pressed: null }), {});
  // At 10 px a second the clips span 0 to 100, 100 to 200 and 200 to 300 px, and the caption 120
  // to 130.
  const select = (...corners: [number, number, number, number]) =>
    itemsIn(boxBetween({ x: corners[0], y: corners[1] }, { x: corners[2], y: corners[3] }), project, rows, 10);
  expect(select(125, 100, 95, 20)).toEqual(['caption', 'a', 'b']);
  // The first clip ends exactly at 100 px, and a shared edge does not count as touching.
  expect(select(100, 40, 101, 50)).toEqual(['b']);
  expect(select(0, 90, 300, 110)).toEqual([]);
});
