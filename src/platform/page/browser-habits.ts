import { isBrowserKey } from './browser-keys.ts';

/** What the browser would do by itself where the page leaves an event alone: all that makes no sense here. */
export function stopBrowserHabits(view: Window, openOutside: (address: string) => void, developerTools: boolean) {
  const isMac = navigator.userAgent.includes('Macintosh');

  lastWord(view, 'keydown', (event) => {
    const types = event.getModifierState('AltGraph') || (developerTools && event.key === 'F12');
    if (!types && isBrowserKey(event, isMac)) event.preventDefault();
  });
  lastWord(view, 'wheel', (event) => {
    if (event.ctrlKey) event.preventDefault();
  });
  lastWord(view, 'contextmenu', (event) => event.preventDefault());
  for (const type of ['dragover', 'drop'] as const) lastWord(view, type, refuseDrop);
  // The buttons for "back" and "forward".
  lastWord(view, 'mouseup', (event) => {
    if (event.button > 2) event.preventDefault();
  });
  for (const type of ['click', 'auxclick'] as const) {
    lastWord(view, type, (event) => followLink(event, openOutside));
  }

  view.open = (address) => {
    if (address) openOutside(new URL(address, view.document.baseURI).href);
    return null;
  };
  const pictureInPicture = (view as { documentPictureInPicture?: EventTarget }).documentPictureInPicture;
  pictureInPicture?.addEventListener('enter', (event) => {
    stopBrowserHabits((event as unknown as { window: Window }).window, openOutside, developerTools);
  });
}

/** What is dropped beside a target would open in a window of its own. Fields take what they can. */
function refuseDrop(event: DragEvent) {
  const { target, dataTransfer } = event;
  const field = dataTransfer?.types.includes('Files') ? 'input[type=file]' : 'input, textarea, [contenteditable] *';
  if ((target as Element).matches?.(field)) return;
  event.preventDefault();
  if (dataTransfer) dataTransfer.dropEffect = 'none';
}

/** A link may move within the page; one that asks for a new window opens outside. */
function followLink(event: MouseEvent, openOutside: (address: string) => void) {
  const isLink = (target: EventTarget): target is HTMLAnchorElement =>
    'matches' in target && (target as Element).matches('a[href], area[href]');
  const link = event.composedPath().find(isLink);
  if (!link || event.button > 1) return;
  const { href, target } = link;
  const newWindow = !/^(_self|_top|_parent)?$/.test(target) || event.button === 1;
  if (newWindow || event.ctrlKey || event.metaKey || event.shiftKey) {
    event.preventDefault();
    openOutside(href);
  } else if (href.split('#')[0] !== location.href.split('#')[0]) {
    event.preventDefault();
  }
}

/** Calls the listener after everybody else, also when one of them keeps the event to itself. */
function lastWord<Type extends keyof WindowEventMap>(
  view: Window,
  type: Type,
  listener: (event: WindowEventMap[Type]) => void,
) {
  const decide = (event: WindowEventMap[Type]) => {
    if (!event.defaultPrevented) listener(event);
  };
  const watch = (event: WindowEventMap[Type]) => {
    for (const stop of ['stopPropagation', 'stopImmediatePropagation'] as const) {
      event[stop] = () => {
        decide(event);
        Event.prototype[stop].call(event);
      };
    }
  };
  view.addEventListener(type, watch, { capture: true, passive: false });
  view.addEventListener(type, decide, { passive: false });
}
