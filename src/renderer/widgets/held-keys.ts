/** Whether Ctrl is down. Chromium reports a pinch on a trackpad as Ctrl and wheel, so the event alone does not tell. */
let ctrl = false;

export function ctrlHeld(event: Pick<WheelEvent, 'ctrlKey'>): boolean {
  if (!event.ctrlKey) ctrl = false;
  return ctrl;
}

/** An Enter that is held presses what has the focus once, and not also what comes in its place: a dialog's next step, say. */
function pressOnce(event: KeyboardEvent) {
  const types = event.target instanceof Element && event.target.closest('textarea, [contenteditable]');
  if (event.repeat && event.key === 'Enter' && !types) event.preventDefault();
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
