import { reducedMotion, springEasing } from '../themes/reduced-motion.ts';

const PRESSABLE = 'button, [role="button"], a.btn';

/** What never dips: it moves in another way when pressed, opens something, or is about to be dragged. */
const STILL = [
  ':disabled',
  '[aria-disabled="true"]',
  '.toggle',
  '[role="switch"]',
  '[role="tab"]',
  '[role="radio"]',
  '[role="option"]',
  '[role^="menuitem"]',
  '[aria-checked]',
  '[aria-haspopup]:not([aria-haspopup="false"])',
  '[aria-expanded]',
  '.select-trigger',
  '.segp button',
  '.seg > button',
  '[data-drag]',
  '.grip',
].join();

const DOWN_MS = 110;
const UP_MS = 380;

/** How far a button dips: the larger, the less; what is no button by its size stays still. */
function pressScale(width: number, height: number): number | undefined {
  if (width <= 0 || height <= 0 || height > 64 || width > 420) return undefined;
  return width <= 48 ? 0.94 : width <= 220 ? 0.97 : 0.985;
}

let pressed: { element: HTMLElement; dip: Animation } | undefined;

function letGo() {
  if (!pressed) return;
  const { element, dip } = pressed;
  pressed = undefined;
  const now = Number.parseFloat(getComputedStyle(element).scale);
  dip.cancel();
  element.animate({ scale: [Number.isNaN(now) ? 1 : now, 1] }, { duration: UP_MS, easing: springEasing() });
}

function press(event: PointerEvent) {
  letGo();
  if (event.button !== 0 || reducedMotion() || !(event.target instanceof Element)) return;
  const element = event.target.closest<HTMLElement>(PRESSABLE);
  if (!element || element.matches(STILL)) return;
  const scale = pressScale(element.offsetWidth, element.offsetHeight);
  if (!scale) return;
  const dip = element.animate(
    { scale: [1, scale] },
    { duration: DOWN_MS, easing: 'cubic-bezier(0.2, 0, 0, 1)', fill: 'forwards' },
  );
  pressed = { element, dip };
}

/** Buttons dip as they are pressed and spring back as they are let go. */
export function watchPresses() {
  addEventListener('pointerdown', press, true);
  for (const ending of ['pointerup', 'pointercancel', 'blur']) addEventListener(ending, letGo, true);
}
