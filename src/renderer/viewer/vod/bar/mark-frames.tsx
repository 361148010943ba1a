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

/** The marks along the whole VOD. Their edges can be dragged. */
export function MarkFrames({ marks, picked, duration, pendingStart, timeUnder, ...on }: MarkFramesProps) {
  const moved = useRef<number | null>(null);
  const [dragged, setDragged] = useState<number | null>(null);
  const share = (time: number) => `${(time / Math.max(1, duration)) * 100}%`;
  const grip = (mark: VodMark, edge: Edge) => (
    <i
      className="sv-edge"
      data-edge={edge}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        event.preventDefault();
        event.stopPropagation();
        event.currentTarget.setPointerCapture(event.pointerId);
        moved.current = null;
        setDragged(mark.id);
      }}
      onPointerMove={(event) => {
        const time = event.currentTarget.hasPointerCapture(event.pointerId) ? timeUnder(event) : null;
        if (time === null) return;
        const next = moveEdge(mark, edge, time, duration);
        moved.current = next[edge];
        on.onChange(next);
        on.onScrub(next[edge]);
      }}
      onLostPointerCapture={() => {
        setDragged(null);
        if (moved.current !== null) on.onSeek(moved.current);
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
