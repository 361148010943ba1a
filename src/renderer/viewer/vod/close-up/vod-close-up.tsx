import './vod-close-up.css';
import {
  type CSSProperties,
  type KeyboardEvent,
  type PointerEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { clamp } from '../../../../shared/clamp.ts';
import { formatPosition } from '../../../frame/display-formats.ts';
import { type Store, useStore } from '../../../stores/store.ts';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { FilmPictures } from '../bar/film-pictures.tsx';
import { TimeTip } from '../bar/hover-box.tsx';
import type { VodMark } from '../moments/vod-mark.ts';
import { type Edge, moveEdge } from '../moments/vod-mark.ts';
import type { FilmSource } from '../pictures/film-source.ts';
import type { PreviewPicture } from '../pictures/previews.ts';
import { vodMessages } from '../vod-messages.ts';
import { closeUpMessages } from './close-up-messages.ts';
import { closeUpTicks, closeUpView, followView, keptView, type View } from './close-up-view.ts';

/** What the follow rule is asked with before there is a frame to measure. */
const FRAME_MS = 16;
const LONGEST_FRAME_MS = 50;

interface VodCloseUpProps {
  mark: VodMark;
  editable: boolean;
  duration: number;
  fps: number | null;
  time: Store<number>;
  /** null: the VOD has no pictures. */
  pictureAt: ((time: number) => PreviewPicture | null) | null;
  /** Shows the line as a strip of these pictures, in the place of the seek bar. */
  film?: FilmSource | null;
  /** Hears what the line shows, also while it moves under a held edge. */
  onView?: (view: View, isMoving: boolean) => void;
  /** After a drag the line moves to have the mark in its middle. */
  keepCentred: boolean;
  onMarkChange: (mark: VodMark) => void;
  onSeek: (time: number) => void;
  onScrub: (time: number) => void;
}

interface Drag {
  readonly edge: Edge;
  mark: VodMark;
  hasMoved: boolean;
  clientX: number;
  view: View;
  frame: number;
  frameAt: number;
}

/** A few minutes around one mark, to set its edges to the very moment. */
export function VodCloseUp(props: VodCloseUpProps) {
  const { mark, editable, duration, fps, time, pictureAt, film, onView, keepCentred, onMarkChange, onSeek, onScrub } =
    props;
  const t = useT();
  const line = useRef<HTMLDivElement>(null);
  const drag = useRef<Drag | null>(null);
  const [held, setHeld] = useState<View | null>(null);
  const [kept, setKept] = useState<View | null>(null);
  const [tip, setTip] = useState<{ x: number; width: number; time: number } | null>(null);
  useEffect(() => () => cancelAnimationFrame(drag.current?.frame ?? 0), []);
  const shown = held ?? (kept && !keepCentred ? keptView(kept, mark) : null) ?? closeUpView(mark);
  const span = Math.max(1, shown.to - shown.from);
  const isMoving = held !== null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another view is told
  useLayoutEffect(() => onView?.(shown, isMoving), [shown.from, shown.to, isMoving]);
  const at = (seconds: number) => `${((seconds - shown.from) / span) * 100}%`;

  const place = (clientX: number, within: View) => {
    const box = line.current?.getBoundingClientRect() ?? new DOMRect();
    const share = (clientX - box.left) / Math.max(1, box.width);
    const seconds = within.from + clamp(share, 0, 1) * Math.max(1, within.to - within.from);
    return { x: clamp(clientX - box.left, 0, box.width), width: box.width, share, time: clamp(seconds, 0, duration) };
  };

  const followPointer = (now: Drag) => {
    const to = place(now.clientX, now.view);
    now.mark = moveEdge(now.mark, now.edge, to.time, duration);
    now.hasMoved = true;
    onMarkChange(now.mark);
    onScrub(now.mark[now.edge]);
    setTip(to);
  };
  const slide = (now: Drag, elapsed: number) =>
    followView(now.view, now.mark, now.edge, place(now.clientX, now.view).share, elapsed, duration);
  const onFrame = (frameTime: number) => {
    const now = drag.current;
    if (!now) return;
    const elapsed = now.frameAt ? Math.min(LONGEST_FRAME_MS, frameTime - now.frameAt) : 0;
    now.frameAt = frameTime;
    const next = elapsed ? slide(now, elapsed) : null;
    if (next === now.view) {
      now.frame = 0;
      now.frameAt = 0;
      return;
    }
    if (next) {
      now.view = next;
      setHeld(next);
      followPointer(now);
    }
    now.frame = requestAnimationFrame(onFrame);
  };

  const grip = (edge: Edge) => {
    const value = mark[edge];
    if (value < shown.from || value > shown.to) return null;
    const step = (event: KeyboardEvent) => {
      const direction = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 }[event.key];
      if (!direction) return;
      event.preventDefault();
      const next = moveEdge(mark, edge, value + direction * (event.shiftKey ? 1 : 1 / (fps ?? 30)), duration);
      onMarkChange(next);
      onSeek(next[edge]);
    };
    return (
      <div
        role="slider"
        tabIndex={0}
        className="sv-edge"
        data-edge={edge}
        aria-label={t(edge === 'start' ? vodMessages.markStart : vodMessages.markEnd)}
        aria-valuemin={0}
        aria-valuemax={duration}
        aria-valuenow={value}
        onKeyDown={step}
        onPointerDown={(event) => {
          if (event.button !== 0) return;
          event.stopPropagation();
          event.currentTarget.setPointerCapture(event.pointerId);
          const { clientX } = event;
          drag.current = { edge, mark, hasMoved: false, clientX, view: shown, frame: 0, frameAt: 0 };
          setHeld(shown);
        }}
        onPointerMove={(event) => {
          const now = drag.current;
          if (!now) return;
          event.stopPropagation();
          now.clientX = event.clientX;
          followPointer(now);
          if (!now.frame && slide(now, FRAME_MS) !== now.view) now.frame = requestAnimationFrame(onFrame);
        }}
        onLostPointerCapture={() => {
          const now = drag.current;
          drag.current = null;
          setHeld(null);
          setTip(null);
          if (!now) return;
          cancelAnimationFrame(now.frame);
          if (!now.hasMoved) return;
          setKept(keepCentred ? null : keptView(now.view, now.mark));
          onSeek(now.mark[now.edge]);
        }}
      />
    );
  };

  const press = (event: PointerEvent) => {
    if (event.button === 0) onSeek(place(event.clientX, shown).time);
  };
  const [from, to] = [Math.max(mark.start, shown.from), Math.min(mark.end, shown.to)];
  const [filmFrom, filmTo] = [Math.max(0, shown.from), Math.min(duration, shown.to)];
  return (
    <fieldset
      className="sv-close-up"
      aria-label={t(closeUpMessages.closeUp)}
      data-film={film === undefined ? undefined : ''}
    >
      <div
        ref={line}
        onPointerDown={press}
        onPointerMove={({ clientX }) => !drag.current && setTip(place(clientX, shown))}
        onPointerLeave={() => !drag.current && setTip(null)}
      >
        {film ? (
          <div
            className="sv-close-up-film"
            style={{ left: at(filmFrom), width: `${((filmTo - filmFrom) / span) * 100}%` }}
          >
            <FilmPictures from={filmFrom} to={filmTo} source={film} shape={16 / 9} />
          </div>
        ) : (
          closeUpTicks(shown, duration).map((tick) => <i key={tick} style={{ left: at(tick) }} />)
        )}
        {shown.from < 0 && (
          <span className="sv-no-stream" style={{ left: 0, width: at(0) }}>
            {t(closeUpMessages.startOfStream)}
          </span>
        )}
        {shown.to > duration && (
          <span className="sv-no-stream" style={{ left: at(duration), right: 0 }}>
            {t(closeUpMessages.endOfStream)}
          </span>
        )}
        {film && (
          <>
            <i className="sv-beyond-mark" style={{ left: 0, width: at(from) }} />
            <i className="sv-beyond-mark" style={{ left: at(to), right: 0 }} />
          </>
        )}
        <div className="sv-close-up-mark" style={{ left: at(from), width: `${((to - from) / span) * 100}%` }}>
          {(film === undefined || isMoving) && <b>{captureText(mark.end - mark.start, t)}</b>}
          {editable && grip('start')}
          {editable && grip('end')}
        </div>
        <CloseUpPlayhead time={time} view={shown} />
        {tip && <TimeTip {...tip} pictureAt={pictureAt} />}
      </div>
    </fieldset>
  );
}

function CloseUpPlayhead({ time, view: { from, to } }: { time: Store<number>; view: View }) {
  const now = useStore(time);
  if (now < from || now > to) return null;
  return (
    <i className="sv-now" style={{ '--at': `${((now - from) / Math.max(1, to - from)) * 100}%` } as CSSProperties}>
      <span className="sv-vod-time">{formatPosition(now)}</span>
    </i>
  );
}
