import './choice-motion.css';
import { reducedMotion } from '../themes/reduced-motion.ts';

const OPTION = '.segp > button, .seg > button';
const GLIDE: KeyframeAnimationOptions = { duration: 260, easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)' };
const GLIDE_DRAWS = ['background-color', 'background-image', 'background', 'box-shadow'];
/** A click that changes no pick within this time changes none. */
const PICK_MS = 800;

interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

const gliding = new WeakMap<Element, { motion: Animation; words: HTMLElement }>();

const options = (row: Element) => [...row.children].filter((child) => child instanceof HTMLButtonElement);
const pickedIn = (row: Element) => options(row).find((option) => option.classList.contains('on'));

/** A place inside the row's borders, from a place in the window. */
const inside = (row: Element, { left, top }: Box) => {
  const box = row.getBoundingClientRect();
  return { left: left - box.left - row.clientLeft, top: top - box.top - row.clientTop };
};

function finishTransitions(element: Element, properties: readonly string[], subtree = false) {
  for (const motion of element.getAnimations({ subtree })) {
    if (motion instanceof CSSTransition && properties.includes(motion.transitionProperty)) motion.finish();
  }
}
const endFillFades = (row: Element) => {
  for (const option of options(row)) finishTransitions(option, GLIDE_DRAWS);
};
const endInkFade = (row: Element) => {
  const picked = pickedIn(row);
  if (picked) finishTransitions(picked, ['color'], true);
};

/** The words of every option as they look when picked: shown only where the highlight is. */
function pickedWords(row: Element): HTMLElement {
  const layer = document.createElement('div');
  layer.className = 'glide-words';
  layer.ariaHidden = 'true';
  layer.inert = true;
  for (const option of options(row)) {
    const box = option.getBoundingClientRect();
    const { left, top } = inside(row, box);
    const copy = option.cloneNode(true) as HTMLElement;
    copy.classList.add('on');
    copy.removeAttribute('title');
    Object.assign(copy.style, {
      left: `${left}px`,
      top: `${top}px`,
      width: `${box.width}px`,
      height: `${box.height}px`,
    });
    const texts = document.createTreeWalker(copy, NodeFilter.SHOW_TEXT);
    const found: Text[] = [];
    while (texts.nextNode()) found.push(texts.currentNode as Text);
    for (const text of found) {
      if (!text.data.trim()) continue;
      // Not as text, so that no search and no screen reader meets a word twice.
      const word = document.createElement('span');
      word.dataset.word = text.data;
      text.replaceWith(word);
    }
    layer.append(copy);
  }
  return layer;
}

/** Where the row's highlight is drawn at this moment of its glide. */
function highlightNow(row: Element): Box {
  const box = row.getBoundingClientRect();
  const { left, top, width, height, translate } = getComputedStyle(row, '::before');
  const [x = 0, y = 0] = translate.split(' ').map((part) => Number.parseFloat(part) || 0);
  return {
    left: box.left + row.clientLeft + Number.parseFloat(left) + x,
    top: box.top + row.clientTop + Number.parseFloat(top) + y,
    width: Number.parseFloat(width),
    height: Number.parseFloat(height),
  };
}

function stop(row: Element) {
  const glide = gliding.get(row);
  if (!glide) return;
  gliding.delete(row);
  glide.motion.cancel();
  glide.words.remove();
  row.removeAttribute('data-gliding');
}

function glide(row: HTMLElement, start: Box, pick: HTMLElement, ink: string) {
  stop(row);
  // The new pick is still fading in; the highlight is drawn as it will be.
  endFillFades(row);
  const look = getComputedStyle(pick);
  const end = pick.getBoundingClientRect();
  if (getComputedStyle(row).position === 'static') row.style.position = 'relative';
  const place = inside(row, end);
  const variables = {
    left: `${place.left}px`,
    top: `${place.top}px`,
    width: `${end.width}px`,
    height: `${end.height}px`,
    fill: look.backgroundColor,
    image: look.backgroundImage,
    radius: look.borderRadius,
    shadow: look.boxShadow,
    ink,
  };
  for (const [name, value] of Object.entries(variables)) row.style.setProperty(`--glide-${name}`, value);
  row.setAttribute('data-gliding', '');
  endFillFades(row);

  const motion = row.animate(
    {
      translate: [`${start.left - end.left}px ${start.top - end.top}px`, '0 0'],
      width: [`${start.width}px`, `${end.width}px`],
    },
    { ...GLIDE, pseudoElement: '::before' },
  );
  const words = pickedWords(row);
  row.append(words);
  const clip = ({ left, top }: Pick<Box, 'left' | 'top'>, width: number) =>
    `inset(${top}px ${row.clientWidth - left - width}px ${row.clientHeight - top - end.height}px ${left}px round ${look.borderRadius})`;
  words.animate({ clipPath: [clip(inside(row, start), start.width), clip(place, end.width)] }, GLIDE);

  gliding.set(row, { motion, words });
  const ended = () => {
    if (gliding.get(row)?.motion !== motion) return;
    stop(row);
    endFillFades(row);
    endInkFade(row);
  };
  motion.finished.then(ended, ended);
}

function choose(event: MouseEvent) {
  if (reducedMotion() || !(event.target instanceof Element)) return;
  const option = event.target.closest<HTMLButtonElement>(OPTION);
  const row = option?.parentElement;
  const old = row && pickedIn(row);
  if (!option || !old || option === old || option.disabled) return;
  const ink = getComputedStyle(option).color;
  const start = gliding.has(row) ? highlightNow(row) : old.getBoundingClientRect();

  const watcher = new MutationObserver(() => {
    const pick = pickedIn(row);
    if (!pick || pick === old) return;
    watcher.disconnect();
    clearTimeout(timer);
    glide(row, start, pick, ink);
  });
  watcher.observe(row, { subtree: true, attributeFilter: ['class'] });
  const timer = setTimeout(() => watcher.disconnect(), PICK_MS);
}

/** The highlight of a row of choices slides from the old pick to the new one. */
export const watchChoices = () => document.addEventListener('click', choose, true);
