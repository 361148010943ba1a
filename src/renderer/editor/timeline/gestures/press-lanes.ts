/*
 * Decides what a press on the timeline begins. On empty ground it becomes a marquee or, without
 * travel, a seek; on a block it toggles the selection, trims an edge or drags the block, alone or
 * with the group it belongs to. The selection is settled at the press, while the gesture itself is
 * built by dragBlock once the pointer has moved, on a project that stays frozen for the whole
 * drag. Pointers are followed through followPointer, also for scrubbing along the ruler.
 */
import type { Edge } from '../../../../shared/edits/trim.ts';
import type { Project } from '../../../../shared/project/document.ts';
import type { FacecamBlock } from '../../../../shared/project/facecam.ts';
import { findItem } from '../../../../shared/project/queries.ts';
import { clipEnd } from '../../../../shared/project/time.ts';
import type { Editor } from '../../controller/editor.ts';
import { leaveField } from '../../controller/leave-field.ts';
import { words } from '../../controller/notes.ts';
import { reportFacecam } from '../../controller/tell-of-facecams.ts';
import { edgeWidth } from '../blocks/block-edges.ts';
import { type LanesView, NAMES_PX } from '../layout/lanes-view.ts';
import type { PlacedRow } from '../layout/rows.ts';
import { timelineMessages } from '../timeline-messages.ts';
import { changeRow } from './change-row.ts';
import { dragBlock } from './drag-block.ts';
import { followPointer, scrollNearEdge } from './follow-pointer.ts';
import { type Box, boxBetween, itemsIn } from './marquee.ts';
import { moveAlong } from './move-along.ts';
import { moveGroup } from './move-group.ts';
import type { Gesture, Held, Press } from './press.ts';
import { reorder } from './reorder.ts';
import { trimBlock } from './trim.ts';

/**
 * Shorter travel than this still counts as a click, which moves the playhead.
 */
const MARQUEE_START_PX = 4;
const SCRUB_EDGE_PX = 36;
/**
 * Pixels scrolled by one move near an edge, however far beyond it the pointer is.
 */
const SCRUB_STEP_PX = 8;
/** A facecam whose length changes by less was not meant to be trimmed. */
const TRIMMED_SECONDS = 0.001;

/** What a press has to do with. */
export interface Lanes {
  editor: Editor;
  view: LanesView;
  /** Holds the rows; its left edge is second 0. */
  element: HTMLElement;
  rows: readonly PlacedRow[];
  /**
   * Gets null once nothing is held any more.
   */
  onDrag: (drag: { pressed: Project; held?: Held | undefined } | null) => void;
  onMarquee: (box: Box | null) => void;
}

/** The block at a place in the window, as its row draws it. */
export const blockOf = (element: Element | null) => element?.closest<HTMLElement>('[data-item]') ?? null;

/**
 * The element's place is measured at each call, so scrolling is already counted in. At zoom 26,
 * 260 px right of the left edge is 10 s; left of it the answer is 0.
 */
const timeAt = ({ editor, element }: Pick<Lanes, 'editor' | 'element'>, { clientX }: PointerEvent) =>
  Math.max(0, (clientX - element.getBoundingClientRect().left) / editor.now().zoom);

/** A press with the primary button anywhere on the rows. */
export function pressLanes(lanes: Lanes, event: PointerEvent) {
  if (event.button !== 0) return;
  leaveField();
  const block = blockOf(event.target as Element);
  const id = block?.dataset.item;
  if (!block || !id) return pressEmpty(lanes, event);
  // No pointer is followed here, so the default action has to be prevented at this point rather
  // than by followPointer.
  if (event.ctrlKey || event.metaKey) {
    event.preventDefault();
    return lanes.editor.toggle(id);
  }
  // Without a matching row the press does nothing further, neither trim nor drag.
  const row = lanes.rows.find((row) => row.id === block.closest<HTMLElement>('[data-row]')?.dataset.row);
  const edge = row && edgeUnder(event, block);
  if (edge) pressEdge(lanes, event, id, edge);
  else if (row) pressBlock(lanes, event, id, row);
}

/**
 * The start is tested first and so wins where both zones overlap on a narrow block. If edgeWidth
 * gave 8 for a block of 100 px, offsets below 8 would be the start and those from 92 on the end.
 */
function edgeUnder({ clientX }: PointerEvent, block: HTMLElement): Edge | undefined {
  if (!block.hasAttribute('data-trims')) return undefined;
  const { left, right, width } = block.getBoundingClientRect();
  if (clientX - left < edgeWidth(width)) return 'start';
  return right - clientX <= edgeWidth(width) ? 'end' : undefined;
}

function pressEdge({ editor, view, element, onDrag }: Lanes, event: PointerEvent, id: string, edge: Edge) {
  editor.select(id);
  // Taken before the drag, to compare lengths afterwards. It is undefined for anything but a
  // facecam, and then nothing is reported.
  const block = editor.now().project?.facecams.find((other) => other.id === id);
  dragBlock(editor, view, element, event, {
    gesture: (press) => trimBlock(press, itemOf(press, id).item, edge),
    // The main track does not close up under a pointer that holds a start.
    keepGaps: edge === 'start',
    leavesRow: false,
    cursor: 'ew-resize',
    onDrag,
    onDone: (result) => block && reportTrim(block, result),
  });
}

/**
 * A block that is gone from the result counts as unchanged. From 4 s to 4.0005 s is not reported;
 * from 4 s to 5 s is, as longer.
 */
function reportTrim({ id, duration, suggested }: FacecamBlock, { facecams }: Project) {
  const grown = (facecams.find((block) => block.id === id)?.duration ?? duration) - duration;
  if (Math.abs(grown) > TRIMMED_SECONDS) reportFacecam({ action: 'trimmed', suggested, longer: grown > 0 });
}

/**
 * Looks in the project of the press, not in the editor's current one, so that a gesture starts
 * from the pinned rows it will edit.
 */
function itemOf({ project }: Press, id: string) {
  const found = findItem(project, id);
  if (!found) throw new Error(`The project has no item ${id}`);
  return found;
}

function pressBlock(lanes: Lanes, event: PointerEvent, id: string, row: PlacedRow) {
  const { editor, view, element, rows, onDrag } = lanes;
  const { selection, time, magnet } = editor.now();
  // Pressing one of several selected blocks must leave the selection alone, or there would be no
  // group left to drag. A block outside the selection replaces it.
  const isGroup = selection.length > 1 && selection.includes(id);
  if (!isGroup) editor.select(id);
  if (row.kind === 'facecam' && !isGroup) {
    event.preventDefault();
    return showSuggestion(editor, id, time);
  }
  // Read now because the gesture is built only after the pointer has moved, and reorder needs the
  // time where it was pressed.
  const pointerTime = timeAt(lanes, event);
  // The sound of a clip can be dragged along the track but not off it, and a group keeps its rows.
  const leavesRow = !isGroup && (row.kind === 'video' || row.kind === 'visual');
  const isMain = row.kind === 'video' || row.kind === 'audio';
  const gesture = (press: Press): Gesture => {
    const found = itemOf(press, id);
    const ids = isGroup ? selection : [id];
    // With the magnet on, the main track has an order and no gaps, so its clips change places.
    const changesOrder = magnet && press.project.video.some((clip) => ids.includes(clip.id));
    // One main-track clip in the group is enough for this, even when the pressed block is a text;
    // reorder then takes the first moving clip as its lead.
    if (changesOrder && isGroup) return reorder(press, ids, id, pointerTime);
    if (isGroup) return moveGroup(press, found.item, ids);
    // This gesture also serves changeRow, for as long as the block is not over another row.
    const along = changesOrder ? reorder(press, ids, id, pointerTime) : moveAlong(press, found.item);
    return leavesRow ? changeRow(press, found, row, rows, along) : along;
  };
  dragBlock(editor, view, element, event, {
    gesture,
    keepGaps: isMain || isGroup,
    leavesRow,
    cursor: 'grabbing',
    onDrag,
    // Narrowing a group to the clicked block waits for the release, since at the press it could
    // still become a drag.
    onClick: () => isGroup && editor.select(id),
    onRefused: () => editor.notify(words()(timelineMessages.mainNeedsFootage)),
  });
}

/** A facecam block goes only where its footage goes. A suggested one is looked at instead. */
function showSuggestion({ now, seek }: Editor, id: string, time: number) {
  // Both functions are taken off the editor and called on their own, so they must not depend on
  // `this`. The end of a block is outside it: for one from 5 to 8 s, a playhead at 5 stays, while
  // one at 8 goes to 5.
  const block = now().project?.facecams.find((block) => block.id === id);
  if (block?.suggested && (time < block.start || time >= clipEnd(block))) seek(block.start);
}

/** Draws a marquee, or puts the playhead there. */
function pressEmpty(lanes: Lanes, press: PointerEvent) {
  const { editor, element, rows, onMarquee } = lanes;
  // Kept from the press on, so that a marquee that shrinks again drops what it had added but not
  // what was selected before.
  const kept = press.ctrlKey || press.metaKey ? editor.now().selection : [];
  const pointAt = ({ clientX, clientY }: PointerEvent) => {
    const { left, top } = element.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  };
  // Measured from the element rather than the window, so the corner stays on the same content if
  // the lanes scroll.
  const from = pointAt(press);
  let isDrawn = false;
  const move = (event: PointerEvent) => {
    const to = pointAt(event);
    // Once drawn it stays a marquee, even when the pointer returns to where it began. Travel of 3
    // px both ways is about 4.2 px and enough.
    isDrawn ||= Math.hypot(to.x - from.x, to.y - from.y) >= MARQUEE_START_PX;
    const { project, zoom } = editor.now();
    if (!isDrawn || !project) return;
    const box = boxBetween(from, to);
    onMarquee(box);
    editor.select([...new Set([...kept, ...itemsIn(box, project, rows, zoom)])]);
  };
  followPointer(element, press, move, (released) => {
    onMarquee(null);
    // A pointer that the system took away neither seeks nor clears the selection.
    if (isDrawn || !released) return;
    editor.seek(timeAt(lanes, press));
    editor.select(null);
  });
}

/** Takes the playhead along the ruler. */
export function scrub(editor: Editor, view: LanesView, lanes: HTMLElement, ruler: HTMLElement, press: PointerEvent) {
  const seek = (event: PointerEvent) => editor.seek(timeAt({ editor, element: lanes }, event));
  const move = (event: PointerEvent) => {
    const scroller = view.scroller.current;
    // Scrolling comes before the seek, so the playhead is set by where the lanes are afterwards.
    // Answering true repeats the move each frame while the pointer rests at the edge.
    const scrolls = scroller && scrollNearEdge(scroller, event, NAMES_PX, SCRUB_EDGE_PX, () => SCRUB_STEP_PX);
    seek(event);
    return scrolls;
  };
  leaveField();
  seek(press);
  editor.select(null);
  // Nothing is left to do at the end: every move has already set the playhead, and a cancelled
  // scrub leaves it at the last place.
  followPointer(ruler, press, move, () => {});
}
