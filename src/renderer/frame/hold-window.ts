let isHeld = false;

/** Whether whoever closes the window is asked first. */
export function holdWindow(hold: boolean) {
  if (hold === isHeld) return;
  isHeld = hold;
  if (hold) addEventListener('beforeunload', ask);
  else removeEventListener('beforeunload', ask);
  strovia.holdForRender(hold).catch(() => {});
}

const ask = (event: Event) => event.preventDefault();
