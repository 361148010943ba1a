import { useEffect, useRef } from 'react';
import type { VodPlayer } from './playback/vod-player.ts';

interface VodKeys {
  readonly player: VodPlayer;
  readonly markStart: () => void;
  readonly markEnd: () => void;
  /** What Escape takes back; null leaves the key alone. */
  readonly letGo: (() => void) | null;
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

/** The keys of the VOD's screen, wherever on it the focus is. */
export function useVodKeys(keys: VodKeys) {
  const latest = useRef(keys);
  useEffect(() => {
    latest.current = keys;
  });
  useEffect(() => {
    const press = (event: KeyboardEvent) => {
      if (isTyping(event) || event.ctrlKey || event.metaKey || event.altKey) return;
      // A dialog has the keyboard to itself.
      if (document.querySelector(':modal')) return;
      const action = actionOf(event, latest.current);
      if (!action) return;
      event.preventDefault();
      action();
    };
    addEventListener('keydown', press);
    return () => removeEventListener('keydown', press);
  }, []);
}

function actionOf(event: KeyboardEvent, { player, markStart, markEnd, letGo }: VodKeys): (() => void) | null {
  const by = event.shiftKey ? LONG_STEP : STEP;
  const seekBy = (seconds: number) => () => player.seekTo(player.playhead() + seconds);
  switch (event.key.length === 1 ? event.key.toLowerCase() : event.key) {
    case ' ':
      return player.toggle;
    case 'ArrowLeft':
      return isSlider(event) ? null : seekBy(-by);
    case 'ArrowRight':
      return isSlider(event) ? null : seekBy(by);
    case ',':
      return () => player.stepFrame(-1);
    case '.':
      return () => player.stepFrame(1);
    case 'i':
      return markStart;
    case 'o':
      return markEnd;
    case 'Escape':
      return letGo;
    default:
      return null;
  }
}
