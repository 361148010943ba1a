/*
 * Puts the scrolling part of the timeline together: ruler, names, lanes, marks and playhead.
 * Project, zoom and selection come from the editor, while the running drag and the marquee live
 * here and are set through the callbacks given to pressLanes. On each render the rows are placed
 * first, then the items of each row are looked up, and from these follows what hangs on the
 * pointer. Lane and Ruler are memoized, so much of the code serves to hand them the same objects
 * again.
 */
import './lanes.css';
import { type MouseEvent, type PointerEvent, useCallback, useMemo, useRef, useState } from 'react';
import { transitionSelection } from '../../../../shared/edits/transition-edits.ts';
import type { Item, Project } from '../../../../shared/project/document.ts';
import { keptList } from '../../../../shared/project/kept.ts';
import { useT } from '../../../words/use-t.ts';
import { focusCaption } from '../../commands/captions.ts';
import { openTimelineMenu } from '../../commands/timeline-menu.ts';
import type { PlaceInTime } from '../../commands/transition-places.ts';
import { useEditor, useEditorState, useProject } from '../../controller/editor-context.ts';
import { showProjectTab } from '../../controller/panel-wishes.ts';
import { axisSeconds } from '../../controller/timeline-view.ts';
import { DROPPED } from '../../files/add-to-timeline.ts';
import type { Box } from '../gestures/marquee.ts';
import type { Held } from '../gestures/press.ts';
import { blockOf, type Lanes as PressedLanes, pressLanes, scrub } from '../gestures/press-lanes.ts';
import { type LanesView, NAMES_PX } from '../layout/lanes-view.ts';
import { clampRowHeight, savedRowHeights, saveRowHeights } from '../layout/remembered-sizes.ts';
import { type PlacedRow, placeRows, rowItems, shownRows } from '../layout/rows.ts';
import { heldOn } from './held-blocks.ts';
import { LandingMarks } from './landing-marks.tsx';
import { Lane } from './lane.tsx';
import { Playhead } from './playhead.tsx';
import { RowNames } from './row-names.tsx';
import { Ruler } from './ruler.tsx';
import { TransitionMarks } from './transition-marks.tsx';
import { useDrawnSpan } from './use-drawn-span.ts';
import { useLanesDrops } from './use-lanes-drops.ts';
import { useLanesWheel } from './use-lanes-wheel.ts';

const ROW_STEP_PX = 6;

/** The rows with their names, the ruler above them and the playhead across. */
export function Lanes({ view }: { view: LanesView }) {
  const t = useT();
  const editor = useEditor();
  const project = useProject();
  const zoom = useEditorState((state) => state.zoom);
  const selection = useEditorState((state) => state.selection);
  const missing = useEditorState((state) => state.missing);
  const copies = useEditorState((state) => state.previewCopies);
  const dropping = useEditorState((state) => state.mediaDragging);
  // DROPPED counts as selected next to the real selection. Without the memo every lane would get a
  // new Set on each render and be drawn again.
  const selected = useMemo(() => new Set([...selection, DROPPED]), [selection]);
  // Depends on the media list alone, so an edit that keeps that list leaves the lanes with the
  // same Map.
  const media = useMemo(() => new Map(project.media.map((item) => [item.id, item])), [project.media]);

  const lanes = useRef<HTMLDivElement>(null);
  const [drag, setDrag] = useState<{ pressed: Project; held?: Held | undefined } | null>(null);
  const [marquee, setMarquee] = useState<Box | null>(null);
  // What is about to be dropped shows already; the rows stay as they were, or they would slip away under the pointer.
  const present = useEditorState(({ history }) => history?.present);
  // Without a drop going on, or without a present state in the history, the rows come from the
  // project itself. The pressed project goes along only while a drag runs.
  const { rows, resizeRow } = useRows((dropping && present) || project, dropping, drag?.pressed ?? null);
  const itemsOf = useKeptItems(project);
  // The span moves in steps of 400 pixels with one more step on both sides: scrolled to 900 in a
  // view 1000 wide, it runs from 400 to 2400. Short scrolls leave it as it is, and the memoized
  // lanes with it.
  const { from, to } = useDrawnSpan(view, zoom);
  useLanesWheel(view, resizeRow);
  const { over, ...drops } = useLanesDrops(view.scroller, lanes);

  // Built anew at the press, so that the gesture starts from the rows as last drawn. It is null
  // while the element is not mounted, and the press then does nothing.
  const pressed = (): PressedLanes | null =>
    lanes.current && { editor, view, element: lanes.current, rows, onDrag: setDrag, onMarquee: setMarquee };
  const press = (event: PointerEvent) => {
    const on = pressed();
    if (on) pressLanes(on, event.nativeEvent);
  };
  // Keeps its identity, as fit does below, so that the memoized Ruler is not drawn again for each
  // step of a drag.
  const pressRuler = useCallback(
    (event: PointerEvent<HTMLElement>) => {
      if (lanes.current) scrub(editor, view, lanes.current, event.currentTarget, event.nativeEvent);
    },
    [editor, view],
  );
  const fit = useCallback(() => view.fit(), [view]);
  const openMenu = (event: MouseEvent) => {
    event.preventDefault();
    const block = blockOf(event.target as Element);
    // The sound of a clip has no menu of its own.
    const isSound = block?.closest('[data-kind="audio"]');
    // Only rows of kind audio count as sound here; a block in a layer-audio row keeps its id. Null
    // stands both for such a sound and for a click beside the blocks.
    openTimelineMenu(editor, isSound ? null : (block?.dataset.item ?? null), event.nativeEvent);
  };
  const typeCaption = ({ clientX, clientY }: MouseEvent) => {
    // The lanes held the pointer, so they are the target whatever lies under it.
    const id = blockOf(document.elementFromPoint(clientX, clientY))?.dataset.item;
    if (id && !editor.now().playing) focusCaption(editor, id, true);
  };
  // Selects by the same id that TransitionMarks looks for in the selection, so the mark that was
  // picked lights up.
  const pick = (place: PlaceInTime) => {
    editor.select(transitionSelection(place));
    showProjectTab(editor, 'transitions');
  };

  const held = drag?.held;
  // The axis in seconds. The content is wider than span * zoom by NAMES_PX, because the names take
  // their column from the same scrolled width.
  const span = axisSeconds(project);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys do the same through commands
    <div
      ref={view.scroller}
      id="timeline-lanes"
      className="sv-lanes-scroller"
      style={{ '--names': `${NAMES_PX}px` } as React.CSSProperties}
      onDoubleClick={typeCaption}
      onContextMenu={openMenu}
      {...drops}
    >
      <div className="sv-lanes-content" style={{ width: span * zoom + NAMES_PX }}>
        <div className="sv-lanes-corner" />
        <Ruler zoom={zoom} span={span} from={from} to={to} onPress={pressRuler} onFit={fit} />
        <RowNames rows={rows} target={held?.target} />
        <div ref={lanes} className="sv-lanes" onPointerDown={press}>
          {rows.map((row) => {
            // Used twice, for the lane and for heldOn. A row without held blocks gets undefined
            // from heldOn, so a moving pointer alone does not change that prop; a row with held
            // blocks gets a new object on each render and follows the pointer.
            const items = itemsOf(row);
            return (
              <Lane
                key={row.id}
                id={row.id}
                kind={row.kind}
                height={row.height}
                items={items}
                media={media}
                missing={missing}
                copies={copies}
                hidesFacecams={project.template?.facecam === 'without'}
                selected={selected}
                held={held && heldOn(row, items, held, project, rows)}
                isTarget={held?.target === row.id}
                zoom={zoom}
                from={from}
                to={to}
                t={t}
              >
                {row.kind === 'video' && (
                  <TransitionMarks
                    project={project}
                    zoom={zoom}
                    from={from}
                    to={to}
                    selected={selected}
                    over={over}
                    withoutAdd={drag !== null}
                    onPick={pick}
                  />
                )}
              </Lane>
            );
          })}
          <LandingMarks project={project} rows={rows} zoom={zoom} held={held} />
          {marquee && <Marquee box={marquee} />}
        </div>
        <Playhead view={view} />
      </div>
    </div>
  );
}

/**
 * The box has to come with left <= right and top <= bottom: a negative width or height is not
 * valid in CSS and would be ignored.
 */
const Marquee = ({ box: { left, top, right, bottom } }: { box: Box }) => (
  <div className="sv-marquee" style={{ left, top, width: right - left, height: bottom - top }} />
);

/**
 * Places the rows with the heights that were set by hand, and returns a resizeRow that stays the
 * same function. The saved heights are read once, for the first render; after that the state leads
 * and each change is saved.
 */
function useRows(project: Project, dropping: boolean, pressed: Project | null) {
  const [heights, setHeights] = useState(savedRowHeights);
  const rows = placeRows(shownRows(project, { dropping, pressed }), heights);
  // resizeRow is made once and would see the rows of the first render for good. Through the ref it
  // finds those of the latest one.
  const current = useRef(rows);
  current.current = rows;
  const resizeRow = useCallback((id: string, notches: number) => {
    const row = current.current.find((row) => row.id === id);
    // Caption rows keep their height, and an id that has no row now is ignored.
    if (!row || row.kind === 'caption') return;
    // Starts from the height the row has now, set by hand or not: three notches take a row of 40
    // pixels to 58, and negative ones make it lower. The clamp comes last, so the limits hold for
    // what is saved too.
    const height = clampRowHeight(row.height + notches * ROW_STEP_PX);
    // Spreads the old heights first, so that the other rows keep theirs.
    setHeights((old) => {
      const next = { ...old, [id]: height };
      saveRowHeights(next);
      return next;
    });
  }, []);
  return { rows, resizeRow };
}

/** A row whose items are the same ones as before gets the same list, and is not drawn again. */
function useKeptItems(project: Project): (row: PlacedRow) => readonly Item[] {
  // Held in state only to have one Map for the life of the component. It is changed in place,
  // which causes no render.
  const [kept] = useState(() => new Map<string, Item[]>());
  return (row) => {
    // Compares with the list of the previous call for this row, and stores the outcome for the
    // next. A row seen for the first time starts from an empty list.
    const items = keptList(kept.get(row.id) ?? [], [...rowItems(project, row)]);
    kept.set(row.id, items);
    return items;
  };
}
