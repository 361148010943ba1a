/*
 * Draws a button for each place that transitionPlaces finds in the project. Places and playing
 * windows are matched by their selection id: with a window the button covers the time the
 * transition plays, without one it is a small plus. Seconds become pixels through the zoom, and
 * what falls outside the drawn span is skipped.
 */
import './transition-marks.css';
import { transitionSelection } from '../../../../shared/edits/transition-edits.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { edgeWindows, joinWindows, type TransitionWindow } from '../../../../shared/project/transition-windows.ts';
import { formatTime } from '../../../frame/display-formats.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { type PlaceInTime, transitionPlaces } from '../../commands/transition-places.ts';
import { LOOK_LABELS } from '../../words/look-labels.ts';
import { timelineMessages } from '../timeline-messages.ts';

/**
 * Keeps a short transition wide enough to see and click when zoomed out.
 */
const LEAST_PX = 14;
const ADD_PX = 16;
const INSET_PX = 2;

interface TransitionMarksProps {
  project: Project;
  zoom: number;
  /** Marks outside of these pixels are not drawn. */
  from: number;
  to: number;
  selected: ReadonlySet<string>;
  /** The place that a dragged look would land on, by its selection id. */
  over: string | null;
  /** While blocks are dragged, there is nothing to add. */
  withoutAdd: boolean;
  onPick: (place: PlaceInTime) => void;
}

/** Every place of the main track that a transition can have: as long as it plays, or a button to add one. */
export function TransitionMarks(props: TransitionMarksProps) {
  const { project, zoom, from, to, selected, over, withoutAdd, onPick } = props;
  const t = useT();
  // Keyed by the id that the places get below; a window whose key differs from its place's would
  // show as a plus.
  const windows = new Map(
    [...joinWindows(project), ...edgeWindows(project)].map((window) => [placeOf(window), window]),
  );
  return transitionPlaces(project).map((place) => {
    const id = transitionSelection(place);
    const window = windows.get(id);
    const { left, width } = window ? blockSpan(window, zoom) : addSpan(place, zoom);
    // Tested after the span is known, since a widened mark can reach into view when its bare time
    // does not.
    if (left > to || left + width < from || (withoutAdd && !window)) return null;
    const label = window
      ? `${t(LOOK_LABELS[window.transition.look])} · ${formatTime(window.to - window.from)}`
      : t(timelineMessages.addTransition);
    const states = [window ? 'sv-played' : 'sv-add', selected.has(id) && 'on', over === id && 'sv-over'];
    return (
      <button
        key={id}
        type="button"
        className={['sv-transition', ...states.filter(Boolean)].join(' ')}
        style={{ left, width }}
        title={label}
        aria-label={label}
        onPointerDown={(event) => event.stopPropagation()}
        onClick={() => onPick(place)}
      >
        <Icon name={window ? 'ph-intersect' : 'i-plus'} />
      </button>
    );
  });
}

/**
 * A join is known by the clip before it, while an opening or ending needs no more than its kind.
 */
const placeOf = (window: TransitionWindow) =>
  transitionSelection(window.kind === 'join' ? { kind: 'join', after: window.a.id } : { kind: window.kind });

/**
 * A widened block keeps its anchor: the opening its left edge, the ending its right edge, a join
 * its middle. A join from 9.9 s to 10.1 s at zoom 50 is 10 pixels wide, grows to 14 and starts at
 * 493, still centred on 500.
 */
function blockSpan({ kind, from, to }: TransitionWindow, zoom: number) {
  const width = Math.max(LEAST_PX, (to - from) * zoom);
  if (kind === 'opening') return { left: 0, width };
  return { left: kind === 'ending' ? to * zoom - width : ((from + to) * zoom - width) / 2, width };
}

/**
 * With at * zoom being 500, a join's button starts at 492, centred on the cut, and an ending's at
 * 482, so that it stays inside the last clip with the inset to spare.
 */
function addSpan({ kind, at }: PlaceInTime, zoom: number) {
  const width = ADD_PX;
  if (kind === 'opening') return { left: INSET_PX, width };
  return { left: at * zoom - (kind === 'ending' ? width + INSET_PX : width / 2), width };
}
