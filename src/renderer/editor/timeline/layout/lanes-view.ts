import { createRef, type RefObject } from 'react';
import type { Editor } from '../../controller/editor.ts';
import { clampZoom, fitZoom } from '../../controller/timeline-view.ts';

/** The column of row names, which stays while the lanes scroll. */
export const NAMES_PX = 124;

/**
 * What of the lanes is on screen. The zoom belongs to the Editor, so a new one is asked for first; where to scroll to
 * waits until the lanes are drawn with it, and happens before they are painted.
 */
export interface LanesView {
  /** The box that scrolls, names and ruler included. */
  readonly scroller: RefObject<HTMLDivElement | null>;
  /** Pixels of the lanes that are on screen. */
  width(): number;
  /** Shows a time so many pixels from the lanes' left edge. */
  zoomTo(zoom: number, time: number, at: number): void;
  /** Changes the zoom while the time at a place on screen stays there. */
  zoomAround(zoom: number, at: number): void;
  /** Shows a stretch of time; where that is out of the zoom's limits, this end of it still stays. */
  showRange(from: number, to: number, keep: 'start' | 'end'): void;
  /** Shows the whole project. */
  fit(): void;
  /** To be called when the lanes have been drawn with a zoom, before they are painted. */
  drawn(zoom: number): void;
}

export function lanesView(editor: Editor): LanesView {
  const scroller = createRef<HTMLDivElement>();
  let drawnZoom = editor.now().zoom;
  let target: { time: number; at: number } | null = null;

  const width = () => (scroller.current ? scroller.current.clientWidth - NAMES_PX : 0);
  const settle = () => {
    if (scroller.current && target) scroller.current.scrollLeft = target.time * drawnZoom - target.at;
    target = null;
  };
  const zoomTo = (zoom: number, time: number, at: number) => {
    target = { time, at };
    if (zoom === drawnZoom) settle();
    editor.set({ zoom });
  };

  return {
    scroller,
    width,
    zoomTo,
    zoomAround: (zoom, at) => {
      if (scroller.current && zoom !== editor.now().zoom)
        zoomTo(zoom, (scroller.current.scrollLeft + at) / drawnZoom, at);
    },
    showRange: (from, to, keep) => {
      if (width() <= 0 || to <= from) return;
      const zoom = clampZoom(width() / (to - from));
      if (keep === 'start') zoomTo(zoom, from, 0);
      else zoomTo(zoom, to, width());
    },
    fit: () => {
      const { project } = editor.now();
      const zoom = project && fitZoom(project, width());
      if (zoom) zoomTo(zoom, 0, 0);
    },
    drawn: (zoom) => {
      drawnZoom = zoom;
      settle();
    },
  };
}
