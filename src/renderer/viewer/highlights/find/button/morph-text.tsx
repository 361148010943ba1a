/*
 * Shows a text as one span per letter and, when the text changes, glides the letters that stay,
 * fades in the new ones and sends off the old. React renders only empty hosts; the effect fills
 * them by hand, so React knows nothing of the letters. A hidden copy holds the whole text, since
 * the letters are aria-hidden. `shown` must name the text that the row holds, because old letters
 * are matched to their spans by index.
 */
import './morph-text.css';
import { useLayoutEffect, useRef } from 'react';
import { reducedMotion } from '../../../../themes/reduced-motion.ts';
import { themeEasing } from '../../theme-easing.ts';
import { graphemes, morphPlan } from './morph-plan.ts';

/** In ms. */
const GLIDE = 520;
const ENTER = 420;
const ENTER_DELAY = 80;
const STAGGER = 24;
const EXIT = 220;
const RISE = 6;
const SHRINK = 0.86;
/**
 * Marks the motions of letters in the row, so that the next change cancels these and leaves others
 * alone.
 */
const LETTER_MOTION = 'morph';

const isSpace = (box: Element) => box.textContent === ' ';

function letterBox(letter: string): HTMLSpanElement {
  const box = document.createElement('span');
  box.textContent = letter;
  if (letter === ' ') box.dataset.space = '';
  return box;
}

/** A line may break between words only. */
function layOut(row: HTMLElement, boxes: readonly HTMLElement[]) {
  const parts: HTMLElement[] = [];
  let word: HTMLSpanElement | null = null;
  for (const box of boxes) {
    if (isSpace(box)) {
      parts.push(box);
      word = null;
      continue;
    }
    if (!word) {
      word = document.createElement('span');
      word.dataset.word = '';
      parts.push(word);
    }
    word.append(box);
  }
  row.replaceChildren(...parts);
}

/**
 * Undoes the grouping of `layOut`: words are opened and spaces stand for themselves, which gives
 * one box per grapheme in the order of the text.
 */
const boxesOf = (row: HTMLElement) =>
  [...row.children].flatMap((part) =>
    part instanceof HTMLElement && part.dataset.word === undefined ? [part] : ([...part.children] as HTMLElement[]),
  );

function morph(row: HTMLElement, ghosts: HTMLElement, before: string, after: string) {
  // Read before anything is cancelled: a letter caught in mid-glide is measured where it is seen,
  // and goes on from there.
  const old = boxesOf(row).map((box) => ({
    box,
    place: box.getBoundingClientRect(),
    opacity: getComputedStyle(box).opacity,
  }));
  for (const { box } of old) {
    for (const motion of box.getAnimations()) if (motion.id === LETTER_MOTION) motion.cancel();
  }
  const letters = graphemes(after);
  const plan = morphPlan(graphemes(before), letters);
  const keptBoxes = new Map(plan.kept.map(([from, to]) => [to, old[from]]));
  const boxes = letters.map((letter, place) => keptBoxes.get(place)?.box ?? letterBox(letter));
  const root = ghosts.getBoundingClientRect();
  // From here on the row has its final layout, which the kept letters are measured against below.
  layOut(row, boxes);

  for (const place of plan.leaving) {
    const leaving = old[place];
    if (leaving && !isSpace(leaving.box)) sendOff(leaving, ghosts, root);
  }
  const settle = themeEasing('--ease-settle');
  const entering = plan.entering.flatMap((place) => boxes[place] ?? []).filter((box) => !isSpace(box));
  for (const [count, box] of entering.entries()) {
    // 'backwards' holds a letter at its hidden start through the delay; the third one waits 80 + 2
    // * 24 = 128 ms.
    box.animate([{ opacity: 0, transform: `translateY(${RISE}px) scale(${SHRINK})` }, {}], {
      id: LETTER_MOTION,
      duration: ENTER,
      delay: ENTER_DELAY + count * STAGGER,
      easing: settle,
      fill: 'backwards',
    });
  }
  const spring = themeEasing('--ease-spring');
  for (const kept of keptBoxes.values()) {
    if (!kept || isSpace(kept.box)) continue;
    const now = kept.box.getBoundingClientRect();
    // Old place minus new: a letter that went from 100 to 130 px starts at -30 and glides to 0.
    const [x, y] = [kept.place.left - now.left, kept.place.top - now.top];
    if (Math.abs(x) < 0.5 && Math.abs(y) < 0.5) continue;
    const from = { transform: `translate(${x}px, ${y}px)` };
    kept.box.animate([from, {}], { id: LETTER_MOTION, duration: GLIDE, easing: spring });
  }
}

function sendOff(
  { box, place, opacity }: { box: HTMLElement; place: DOMRect; opacity: string },
  ghosts: HTMLElement,
  root: DOMRect,
) {
  // Both places are relative to the viewport; their difference is the offset within the ghosts'
  // layer.
  Object.assign(box.style, { left: `${place.left - root.left}px`, top: `${place.top - root.top}px` });
  ghosts.append(box);
  const gone = { opacity: 0, transform: `translateY(${-RISE / 2}px) scale(${SHRINK})` };
  const fading = box.animate([{ opacity }, gone], { duration: EXIT, easing: 'ease-out', fill: 'forwards' });
  const remove = () => box.remove();
  // `finished` rejects when a motion is cancelled, so either outcome removes the box.
  fading.finished.then(remove, remove);
}

/** Words that turn into the next ones letter by letter. */
export function MorphText({ text }: { text: string }) {
  const row = useRef<HTMLSpanElement>(null);
  const ghosts = useRef<HTMLSpanElement>(null);
  const shown = useRef<string | null>(null);
  useLayoutEffect(() => {
    const before = shown.current;
    if (!row.current || !ghosts.current || before === text) return;
    shown.current = text;
    // The first text has nothing to turn from, so it is set without motion.
    if (before === null || reducedMotion()) layOut(row.current, graphemes(text).map(letterBox));
    else morph(row.current, ghosts.current, before, text);
  }, [text]);
  return (
    <span className="sv-morph">
      <span className="sv-hidden">{text}</span>
      <span ref={row} className="sv-morph-row" aria-hidden="true" />
      <span ref={ghosts} className="sv-morph-ghosts" aria-hidden="true" />
    </span>
  );
}
