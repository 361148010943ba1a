import { clamp } from '../../shared/clamp.ts';
import { channels } from './accent-shades.ts';
import { parseColour } from './parse-colour.ts';
import { reducedMotion } from './reduced-motion.ts';

/**
 * The main process paints the window's background in the page's plane colour. Where the system draws its buttons into
 * the page (Windows), that colour darkens with the backdrop of an open dialog.
 */

const STEP_MS = 40;
const root = () => document.documentElement;
const drawsButtons = () => navigator.userAgent.includes('Windows');

let dialogs = 0;
let veil = 'rgba(0, 0, 0, 0.6)';
let shade = 0;
let fading: ReturnType<typeof setInterval> | undefined;

/** The plane as seen under a backdrop that is there by the given amount. */
export function shaded(plane: string, backdrop: string, amount = 1): string | undefined {
  const colour = parseColour(plane);
  const inside = /^rgba?\((.*)\)$/.exec(backdrop)?.[1];
  const pieces =
    inside
      ?.split(/[\s,/]+/)
      .filter(Boolean)
      .map(Number) ?? [];
  if (!colour || pieces.length < 3 || !pieces.every(Number.isFinite)) return undefined;
  const alpha = (pieces[3] ?? 1) * clamp(amount, 0, 1);
  const mixed = channels(colour).map((channel, i) => Math.round(channel * (1 - alpha) + (pieces[i] ?? 0) * alpha));
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}

/** Tells the main process the colour of the window's frame. */
export function paintFrame() {
  const plane = getComputedStyle(root()).getPropertyValue('--chrome').trim();
  const colour = shade > 0 ? (shaded(plane, veil, shade) ?? plane) : plane;
  strovia.setFrameColour(colour).catch(() => {});
}

function fadeTo(target: number, ms: number) {
  clearInterval(fading);
  const start = shade;
  const steps = reducedMotion() ? 1 : Math.max(1, Math.round(ms / STEP_MS));
  let done = 0;
  const step = () => {
    done++;
    shade = start + ((target - start) * done) / steps;
    if (done >= steps) clearInterval(fading);
    paintFrame();
  };
  fading = setInterval(step, STEP_MS);
  step();
}

function count(change: 1 | -1) {
  dialogs = Math.max(0, dialogs + change);
  // The stylesheet then stops the title bar from dragging the window, so that a press there reaches the backdrop.
  root().toggleAttribute('data-dialog-open', dialogs > 0);
}

export function dialogOpened(dialog: Element) {
  count(1);
  if (!drawsButtons()) return;
  veil = getComputedStyle(dialog, '::backdrop').backgroundColor || veil;
  fadeTo(1, 200);
}

export function dialogClosed() {
  count(-1);
  if (drawsButtons() && dialogs === 0) fadeTo(0, 180);
}
