const cancel = (event: Event) => {
  event.preventDefault();
  event.stopImmediatePropagation();
};

/** Cancels the click that the release happening now would cause, and no later one. */
export function swallowClick() {
  addEventListener('click', cancel, { capture: true, once: true });
  setTimeout(() => removeEventListener('click', cancel, true));
}

/** The same for a button that is still held down; a new press first means that its release never came. */
export function swallowClickAfterRelease() {
  const waiting = new AbortController();
  const options = { capture: true, once: true, signal: waiting.signal };
  addEventListener(
    'pointerup',
    () => {
      waiting.abort();
      swallowClick();
    },
    options,
  );
  addEventListener('pointerdown', () => waiting.abort(), options);
}
