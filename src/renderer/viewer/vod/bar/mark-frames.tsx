import { type PointerEvent, useRef, useState } from 'react';
import type { VodMark } from '../moments/vod-mark.ts';
import { type Edge, moveEdge } from '../moments/vod-mark.ts';

interface MarkFramesProps {
  marks: readonly VodMark[];
  picked: number | null;
  duration: number;
  pendingStart: number | null;
  timeUnder: (event: PointerEvent) => number | null;
  onChange: (mark: VodMark) => void;
  onScrub: (time: number) => void;
  onSeek: (time: number) => void;
}

/** On a long VOD a grip is minutes wide: who presses there and stays means the place, not the edge. */
const DRAG_PX = 3;

interface Press {
  readonly x: number;
  /** How far from the edge it took hold, in seconds: the edge moves as much as the pointer does. */
  readonly besideEdge: number;
  isDrag: boolean;
  /** Where the playhead goes in the end. */
  seekTo: number;
}

/** The marks along the whole VOD. Their edges can be dragged. */
export function MarkFrames({ marks, picked, duration, pendingStart, timeUnder, ...on }: MarkFramesProps) {
  const press = useRef<Press | null>(null);
  const [dragged, setDragged] = useState<number | null>(null);
  const share = (time: number) => `${(time / Math.max(1, duration)) * 100}%`;
  const grip = (mark: VodMark, edge: Edge) => (
    <i
      className="sv-edge"
      data-edge={edge}
      onPointerDown={(event) => {
        const under = timeUnder(event);
        if (event.button !== 0 || under === null) return;
        event.preventDefault();
        event.stopPropagation();
        event.currentTarget.setPointerCapture(event.pointerId);
        press.current = { x: event.clientX, besideEdge: under - mark[edge], isDrag: false, seekTo: under };
      }}
      onPointerMove={(event) => {
        // A mark that is saved meanwhile goes with its grip, which then doesn't hear of the end.
        const now = event.currentTarget.hasPointerCapture(event.pointerId) ? press.current : null;
        const under = timeUnder(event);
        if (!now || under === null || !(now.isDrag || Math.abs(event.clientX - now.x) >= DRAG_PX)) return;
        const next = moveEdge(mark, edge, under - now.besideEdge, duration);
        now.isDrag = true;
        now.seekTo = next[edge];
        setDragged(mark.id);
        on.onChange(next);
        on.onScrub(now.seekTo);
      }}
      onLostPointerCapture={() => {
        setDragged(null);
        if (press.current) on.onSeek(press.current.seekTo);
        press.current = null;
      }}
    />
  );
  return (
    <div className="sv-marks" aria-hidden="true">
      {marks.map((mark) => (
        <span
          key={mark.id}
          data-picked={mark.id === picked || mark.id === dragged ? '' : undefined}
          style={{ left: share(mark.start), width: share(mark.end - mark.start) }}
        >
          {grip(mark, 'start')}
          {grip(mark, 'end')}
        </span>
      ))}
      {pendingStart !== null && <b style={{ left: share(pendingStart) }} />}
    </div>
  );
}
