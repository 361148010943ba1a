/** Whether Ctrl is down. Chromium reports a pinch on a trackpad as Ctrl and wheel, so the event alone does not tell. */
let ctrl = false;

export function ctrlHeld(event: Pick<WheelEvent, 'ctrlKey'>): boolean {
  if (!event.ctrlKey) ctrl = false;
  return ctrl;
}

/** A key that is held does one thing, and not another to what comes next: a dialog's next step, or what lies behind a menu. */
function pressOnce(event: KeyboardEvent) {
  const isIn = (selector: string) => event.target instanceof Element && event.target.closest(selector) !== null;
  const presses: Record<string, () => boolean> = {
    Enter: () => !isIn('textarea, [contenteditable]'),
    ' ': () => isIn('button'),
    Escape: () => true,
  };
  if (!event.repeat || !presses[event.key]?.()) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** Called once, as the page starts. */
export function watchHeldKeys() {
  addEventListener('keydown', pressOnce, true);
  const capture = { capture: true, passive: true };
  addEventListener('keydown', ({ key, ctrlKey }) => (ctrl = key === 'Control' || ctrlKey), capture);
  addEventListener('keyup', ({ key, ctrlKey }) => (ctrl = key !== 'Control' && ctrlKey), capture);
  addEventListener('pointermove', ({ ctrlKey }) => (ctrl = ctrlKey), capture);
  addEventListener('pointerdown', ({ ctrlKey }) => (ctrl = ctrlKey), capture);
  addEventListener('blur', () => (ctrl = false));
}
