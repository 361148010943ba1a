/**
 * Who works by keyboard keeps their place when the control that they use goes: it is deleted with its row, rests while its
 * work is done, or belongs to a screen that gives way to another.
 */

const CONTROLS =
  ':is(a, button, summary, [role="slider"], input:is([type="checkbox"], [type="range"])):not([tabindex="-1"])';

const controlsIn = (place: Element) => [...place.querySelectorAll<HTMLElement>(CONTROLS)];

/** Everything on its screen that a control stands in, from the inside out, with the controls there. */
function placesOf(control: HTMLElement) {
  const places: { within: Element; before: HTMLElement[]; index: number }[] = [];
  for (let within = control.parentElement; within && !within.matches('.app, #root'); within = within.parentElement) {
    const before = controlsIn(within);
    places.push({ within, before, index: before.indexOf(control) });
  }
  return places;
}

/** How often a control that rests is looked at. */
const RESTING_MS = 100;

const isNowhere = () => document.activeElement === document.body;

/**
 * Goes on with the same control of the next row, or at the beginning of what came in the place of everything. A button
 * that deletes follows only another one.
 */
function goOn(places: ReturnType<typeof placesOf>, gone: HTMLElement) {
  const deletes = gone.matches('.sv-danger');
  for (const { within, before, index } of places.filter(({ within }) => within.isConnected)) {
    const controls = controlsIn(within);
    const isNew = (control: HTMLElement | undefined) => control !== undefined && !before.includes(control);
    const next = isNew(controls[index]) ? controls.findIndex(isNew) : index;
    // Some can't be used now, and do not take it.
    for (const control of [...controls.slice(0, next + 1).reverse(), ...controls.slice(next + 1)]) {
      if (!deletes && control.matches('.sv-danger')) continue;
      control.focus();
      if (!isNowhere()) return;
    }
  }
  const first = document.querySelector<HTMLElement>('.top a');
  (document.querySelector<HTMLElement>('.top [aria-current="page"]') ?? first)?.focus();
}

/** Called once. */
export function keepPlace() {
  let byKeyboard = false;
  const onKey = () => {
    byKeyboard = true;
  };
  const onPointer = () => {
    byKeyboard = false;
  };
  /** What had the keyboard when the open dialog took it. */
  let opener: EventTarget | null = null;
  addEventListener('focusin', ({ target, relatedTarget }) => {
    const dialog = target instanceof Element && target.closest('dialog');
    if (dialog && !dialog.contains(relatedTarget as Node | null)) opener = relatedTarget;
  });
  addEventListener('keydown', onKey, true);
  addEventListener('pointerdown', onPointer, true);
  addEventListener('focusout', ({ target, relatedTarget }) => {
    // The window itself may have lost the keyboard, and a field is left on purpose unless its form ends.
    if (!byKeyboard || relatedTarget || !document.hasFocus()) return;
    if (!(target instanceof HTMLElement) || !target.matches(`${CONTROLS}, :is(dialog, form) *`)) return;
    // A dialog that a shortcut opened took the keyboard from nobody.
    if (target.closest('dialog') && !opener) return;
    const places = placesOf(target);
    const isResting = target.matches(':disabled');
    const look = () => {
      if (!byKeyboard || !isNowhere()) return;
      if (!target.isConnected) {
        goOn(places, target);
      } else if (target.matches(':disabled')) {
        // Its work may end with its return, or take it away.
        setTimeout(look, RESTING_MS);
      } else if (isResting) {
        target.focus();
      }
    };
    setTimeout(look);
  });
}
