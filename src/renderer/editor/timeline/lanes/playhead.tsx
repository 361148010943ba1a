/*
 * Draws the playhead line and scrolls the lanes after it while time runs forwards or backwards.
 * Both halves subscribe to the editor and write straight to the DOM, one the line's translate and
 * the other the scroller's scrollLeft, so a change of time alone sets no React state here.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { useEditor } from '../../controller/editor-context.ts';
import { isOnScreen, pageTo } from '../layout/follow-playhead.ts';
import type { LanesView } from '../layout/lanes-view.ts';

/** The playhead moves with the Editor's time by itself: nothing else of the timeline is drawn again for it. */
export function Playhead({ view }: { view: LanesView }) {
  const editor = useEditor();
  const line = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const place = () => {
      const { time, zoom } = editor.now();
      // Rounds to whole device pixels: 1.25 s at zoom 50 is 62.5, which stays so at a ratio of 2
      // and becomes 63 at a ratio of 1.
      if (line.current)
        line.current.style.translate = `${Math.round(time * zoom * devicePixelRatio) / devicePixelRatio}px`;
    };
    // Places the line before the first paint; the subscription only reports later changes.
    place();
    return editor.subscribe(place);
  }, [editor]);
  useFollowedPlayhead(view, line);
  return (
    <div ref={line} className="sv-playhead" aria-hidden="true">
      <i />
    </div>
  );
}

/**
 * Keeps the playhead on screen while it plays. Scrolling it out of view ends that; it begins again when the playhead is
 * scrolled back into view, or playing starts anew.
 */
function useFollowedPlayhead(view: LanesView, line: RefObject<HTMLElement | null>) {
  const editor = useEditor();
  useEffect(() => {
    const timeline = line.current?.closest('.sv-timeline');
    if (!timeline) return;
    let isFollowing = true;
    let isHeld = false;
    let seen = 0;
    let before = { direction: 0, zoom: 0, time: 0 };

    const follow = () => {
      const scroller = view.scroller.current;
      const { time, zoom, playing, reverse } = editor.now();
      const direction = playing ? 1 : reverse ? -1 : 0;
      if (!scroller || (direction === before.direction && zoom === before.zoom && time === before.time)) return;
      const { direction: lastDirection, zoom: lastZoom } = before;
      // Stored before the return for a resting playhead, so that the next play differs from
      // direction 0 and counts as a start. Turning round while playing counts as one too.
      before = { direction, zoom, time };
      if (direction === 0) return;

      const x = time * zoom;
      const starts = direction !== lastDirection;
      const { scrollLeft } = scroller;
      // A difference of a pixel or more means that something other than this code has scrolled.
      if (Math.abs(scrollLeft - seen) >= 1) isFollowing = isOnScreen(x, scrollLeft, view.width());
      seen = scrollLeft;
      isFollowing ||= starts;
      if (isHeld || !isFollowing || (zoom !== lastZoom && !starts)) return;
      const next = starts ? pageTo(x, scrollLeft, view.width(), direction < 0) : pageTo(x, scrollLeft, view.width());
      if (next === scrollLeft) return;
      scroller.scrollLeft = next;
      // Read back, because the browser may limit or round the value just set, which would else
      // pass for scrolling by hand.
      seen = scroller.scrollLeft;
    };

    const listening = new AbortController();
    const { signal } = listening;
    const release = () => {
      isHeld = false;
    };
    timeline.addEventListener('pointerdown', () => (isHeld = true), { capture: true, signal });
    // Heard on the window, since the pointer may be let go outside the timeline.
    addEventListener('pointerup', release, { capture: true, signal });
    addEventListener('pointercancel', release, { capture: true, signal });
    addEventListener('blur', release, { signal });
    const unsubscribe = editor.subscribe(follow);
    return () => {
      listening.abort();
      unsubscribe();
    };
  }, [editor, view, line]);
}
