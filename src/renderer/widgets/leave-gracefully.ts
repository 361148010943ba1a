import { reducedMotion } from '../themes/reduced-motion.ts';

/** Above all else in the page. */
const ABOVE = '2147483000';

interface Leaving {
  keyframes: Keyframe[];
  /** Milliseconds. */
  duration: number;
  /** Also fades a copy of the element's backdrop. */
  backdrop?: boolean;
}

/** Notes what the user changed inside an element, for its copy: scroll places and typed text are no part of that. */
function changesIn(element: Element): (copy: Element) => void {
  const changes = [element, ...element.querySelectorAll('*')].map((from) => ({
    left: from.scrollLeft,
    top: from.scrollTop,
    ...((from instanceof HTMLInputElement || from instanceof HTMLTextAreaElement) && { value: from.value }),
  }));
  return (copy) => {
    for (const [place, to] of [copy, ...copy.querySelectorAll('*')].entries()) {
      const { left = 0, top = 0, value } = changes[place] ?? {};
      if (left || top) to.scrollTo(left, top);
      if (value !== undefined) (to as HTMLInputElement).value = value;
    }
  };
}

function shadeOf(element: Element): HTMLElement | undefined {
  const { backgroundColor, backdropFilter } = getComputedStyle(element, '::backdrop');
  if (!backgroundColor || backgroundColor === 'rgba(0, 0, 0, 0)') return undefined;
  const shade = document.createElement('div');
  shade.ariaHidden = 'true';
  Object.assign(shade.style, {
    position: 'fixed',
    inset: '0',
    zIndex: ABOVE,
    pointerEvents: 'none',
    backgroundColor,
    backdropFilter: backdropFilter || 'none',
  });
  return shade;
}

/**
 * Lets an element that is about to be removed fade out as a copy of itself. Call it while the element is still in the
 * page: in the clean-up that runs before the removal.
 */
export function leaveGracefully(element: HTMLElement | null, { keyframes, duration, backdrop = false }: Leaving) {
  if (!element || reducedMotion()) return;
  const { left, top, width, height } = element.getBoundingClientRect();
  if (width < 1 || height < 1) return;
  const shade = backdrop ? shadeOf(element) : undefined;
  const copy = element.cloneNode(true) as HTMLElement;
  const carryOver = changesIn(element);
  // A copied dialog that is open would close without its modal place; a plain copy keeps its look.
  queueMicrotask(() => {
    if (element.isConnected) return;
    copy.ariaHidden = 'true';
    copy.inert = true;
    copy.removeAttribute('id');
    copy.removeAttribute('popover');
    Object.assign(copy.style, {
      position: 'fixed',
      inset: 'auto',
      left: `${left}px`,
      top: `${top}px`,
      width: `${width}px`,
      height: `${height}px`,
      maxWidth: 'none',
      maxHeight: 'none',
      margin: '0',
      zIndex: ABOVE,
      pointerEvents: 'none',
      animation: 'none',
      transition: 'none',
    });
    if (shade) document.body.append(shade);
    document.body.append(copy);
    carryOver(copy);

    const timing: KeyframeAnimationOptions = { duration, easing: 'cubic-bezier(0.2, 0, 0, 1)', fill: 'forwards' };
    shade?.animate({ opacity: [1, 0] }, timing);
    const fading = copy.animate(keyframes, timing);
    const remove = () => {
      copy.remove();
      shade?.remove();
    };
    fading.finished.then(remove, remove);
    setTimeout(remove, duration + 600);
  });
}
