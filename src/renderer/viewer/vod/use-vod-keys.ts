import { useEffect, useRef } from 'react';
import { isUndoKey } from '../../widgets/use-undo-key.ts';
import type { useMarking } from './moments/use-marking.ts';
import type { VodPlayer } from './playback/vod-player.ts';
import type { useClipping } from './review/use-clipping.ts';
import type { usePassingOver } from './review/use-passing-over.ts';
import type { HighlightReview } from './review/use-review.ts';

interface VodKeys {
  readonly player: VodPlayer;
  readonly marking: ReturnType<typeof useMarking>;
  readonly review: HighlightReview;
  readonly clipping: ReturnType<typeof useClipping>;
  readonly passing: ReturnType<typeof usePassingOver>;
}

const STEP = 5;
const LONG_STEP = 30;

const isIn = (target: EventTarget | null, selector: string) =>
  target instanceof Element && target.closest(selector) !== null;

/** What the user types belongs to the field. */
const isTyping = ({ target }: KeyboardEvent) => isIn(target, 'textarea, [contenteditable], input:not([type="range"])');

/** Arrows move a slider that has the focus; the seek bar's too, but by the steps of this screen. */
const isSlider = ({ target, defaultPrevented }: KeyboardEvent) =>
  defaultPrevented || (isIn(target, '[role="slider"], input[type="range"]') && !isIn(target, '.sv-vod-bar'));

/** What goes on while its key is held: steps. */
const GOES_ON = /^(Arrow.*|[.,])$/;

/** The keys of the VOD's screen, wherever on it the focus is. */
export function useVodKeys(keys: VodKeys) {
  const latest = useRef(keys);
  useEffect(() => {
    latest.current = keys;
  });
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      // A dialog and a menu have the keyboard to themselves.
      if (isTyping(event) || document.querySelector(':modal, [popover="auto"]:popover-open')) return;
      const action = isUndoKey(event) ? undoOf(latest.current) : actionOf(event, latest.current);
      if (!action) return;
      event.preventDefault();
      if (!event.repeat || GOES_ON.test(event.key)) action();
    };
    addEventListener('keydown', press);
    return () => removeEventListener('keydown', press);
  }, []);
}

/** The last Clip of a highlight, else the last one that was passed over. */
function undoOf({ clipping, passing }: VodKeys): (() => void) | null {
  const { undo } = clipping;
  return undo ? () => undo('keys') : passing.undo;
}

function actionOf(event: KeyboardEvent, { player, marking, review }: VodKeys): (() => void) | null {
  if (event.ctrlKey || event.metaKey || event.altKey) return null;
  const by = event.shiftKey ? LONG_STEP : STEP;
  const seekBy = (seconds: number) => () => player.seekTo(player.playhead() + seconds);
  const isOpen = review.opened !== null;
  switch (event.key.length === 1 ? event.key.toLowerCase() : event.key) {
    case ' ':
      return player.toggle;
    case 'ArrowLeft':
      return isSlider(event) ? null : seekBy(-by);
    case 'ArrowRight':
      return isSlider(event) ? null : seekBy(by);
    case 'ArrowUp':
      return isOpen && !isSlider(event) ? () => review.step(-1) : null;
    case 'ArrowDown':
      return isOpen && !isSlider(event) ? () => review.step(1) : null;
    case ',':
      return () => player.stepFrame(-1);
    case '.':
      return () => player.stepFrame(1);
    case 'i':
      return isOpen ? () => review.setEdge('start') : marking.markStart;
    case 'o':
      return isOpen ? () => review.setEdge('end') : marking.markEnd;
    case 'Escape':
      return marking.letGo ?? (isOpen ? review.close : null);
    default:
      return null;
  }
}
