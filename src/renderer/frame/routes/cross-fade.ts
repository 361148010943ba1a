import { reducedMotion } from '../../themes/reduced-motion.ts';
import { slide } from '../../widgets/wheel-slider.ts';

/** Screens dissolve into one another, and whatever the user does meanwhile still reaches what is under the pointer. */

const LONGEST_CROSS_FADE_MS = 400;
/** A change so soon after a press is the user's own. */
const GESTURE_MS = 1200;

let crossFade: ViewTransition | null = null;
let lastGesture = Number.NEGATIVE_INFINITY;
let pressedDuringCrossFade = false;
let movedDuringCrossFade: { x: number; y: number } | null = null;
let pressedLink: string | null = null;

/** A dialog that leads to a screen fades out by itself, over the new screen. */
const crossFades = () =>
  'startViewTransition' in document &&
  document.visibilityState === 'visible' &&
  performance.now() - lastGesture < GESTURE_MS &&
  !reducedMotion() &&
  !document.querySelector('dialog:modal');

/** Runs what draws another screen: in a cross-fade, or at once where none is due. */
export function changeScreen(draw: () => void) {
  if (!crossFades()) {
    draw();
    return;
  }
  const started = document.startViewTransition(draw);
  crossFade = started;
  started.ready.catch(() => {});
  const timer = setTimeout(() => started.skipTransition(), LONGEST_CROSS_FADE_MS);
  started.finished
    .catch(() => {})
    .then(() => {
      clearTimeout(timer);
      if (crossFade === started) crossFade = null;
      if (!crossFade) passOnMove();
    });
}

/** While a cross-fade runs, the browser hands every pointer event to the page's root. */
const meetsRoot = (event: Event) => event.target === document.documentElement;

function under({ x, y }: { x: number; y: number }): HTMLElement | null {
  let element = document.elementFromPoint(x, y);
  while (element && !(element instanceof HTMLElement)) element = element.parentElement;
  return element === document.documentElement ? null : element;
}

const screenLinkAt = (element: EventTarget | null) =>
  element instanceof Element ? element.closest<HTMLElement>('[data-screen-link]') : null;

function skip() {
  crossFade?.skipTransition();
  crossFade = null;
}

/** The value under the pointer, which the browser finds only for a press of its own. */
function pressSlider(slider: HTMLInputElement, x: number) {
  const { left, width } = slider.getBoundingClientRect();
  const thumb = Number.parseFloat(getComputedStyle(slider).getPropertyValue('--thumb')) || 14;
  const share = Math.min(1, Math.max(0, (x - left - thumb / 2) / Math.max(1, width - thumb)));
  const [min, max] = [Number(slider.min || 0), Number(slider.max || 100)];
  slide(slider, min + share * (max - min) - Number(slider.value));
  slider.dispatchEvent(new Event('change', { bubbles: true }));
}

function onPress(event: PointerEvent) {
  pressedLink = screenLinkAt(event.target)?.dataset.screenLink ?? null;
  if (!crossFade) return;
  skip();
  pressedDuringCrossFade = true;
  const element = meetsRoot(event) ? under(event) : null;
  if (!element) return;
  event.preventDefault();
  event.stopImmediatePropagation();
  element.dispatchEvent(new PointerEvent('pointerdown', event));
  element.dispatchEvent(new MouseEvent('mousedown', event));
  element.closest<HTMLElement>('input, textarea, select, [contenteditable]')?.focus();
  if (element instanceof HTMLInputElement && element.type === 'range') pressSlider(element, event.clientX);
}

function onClick(event: MouseEvent) {
  if (!pressedDuringCrossFade) return;
  pressedDuringCrossFade = false;
  if (meetsRoot(event)) under(event)?.click();
}

function onRelease(event: PointerEvent) {
  const address = pressedLink;
  pressedLink = null;
  if (!crossFade || !address || !meetsRoot(event)) return;
  skip();
  const link = screenLinkAt(under(event));
  if (link?.dataset.screenLink === address) link.click();
}

function onMove(event: PointerEvent) {
  if (crossFade && meetsRoot(event)) movedDuringCrossFade = { x: event.clientX, y: event.clientY };
}

/** What now lies under a pointer that rests has not heard of it yet. */
function passOnMove() {
  const point = movedDuringCrossFade;
  movedDuringCrossFade = null;
  const element = point && under(point);
  if (!element) return;
  const at = { clientX: point.x, clientY: point.y, bubbles: true, cancelable: true, composed: true, view: window };
  const pointer = { ...at, pointerId: 1, pointerType: 'mouse', isPrimary: true };
  element.dispatchEvent(new PointerEvent('pointerover', pointer));
  element.dispatchEvent(new PointerEvent('pointermove', pointer));
  element.dispatchEvent(new MouseEvent('mouseover', at));
  element.dispatchEvent(new MouseEvent('mousemove', at));
}

const noteGesture = (event: Event) => {
  if (event.isTrusted) lastGesture = performance.now();
};

/** Called once, before the first change of screen. */
export function watchGestures() {
  addEventListener('pointerdown', onPress, true);
  addEventListener('pointermove', onMove, true);
  addEventListener('pointerup', noteGesture, true);
  addEventListener('pointerup', onRelease, true);
  addEventListener('keydown', noteGesture, true);
  addEventListener('click', onClick, true);
}
