import { reducedMotion } from '../../themes/reduced-motion.ts';
import type { Point } from '../../widgets/menu-place.ts';

/** How a card leaves. It stays as it ends up until whoever asked has taken it away. */

/** Further drags fade the card no further. */
const FAINTEST = 0.4;
export const opacityAt = ({ x, y }: Point) => Math.max(FAINTEST, 1 - Math.hypot(x, y) / 300);

const from = (at: Point): Keyframe => ({ translate: `${at.x}px ${at.y}px`, opacity: opacityAt(at) });

async function play(card: HTMLElement, keyframes: Keyframe[], timing: KeyframeAnimationOptions) {
  // An animation that is cut short has ended too.
  await card.animate(keyframes, { fill: 'forwards', ...timing }).finished.catch(() => {});
}

/** To the side that it was dragged to. */
export async function slideOut(card: HTMLElement | null, at: Point) {
  if (!card || reducedMotion()) return;
  const far = (card.offsetWidth + 40) * (at.x < 0 ? -1 : 1);
  await play(card, [from(at), { translate: `${far}px ${at.y}px`, opacity: 0 }], { duration: 220, easing: 'ease-in' });
}

/** Into the tab where its render can be followed on. */
export async function flyToQueue(card: HTMLElement | null, at: Point) {
  const tab = document.querySelector<HTMLElement>('.top > nav > [data-screen-link="#/queue"]');
  if (!card || !tab || reducedMotion()) return slideOut(card, at);
  const [start, end] = [card, tab].map((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  }) as [Point, Point];
  const landing = `${at.x + end.x - start.x}px ${at.y + end.y - start.y}px`;
  // On its way it passes over the bar.
  card.dataset.flying = '';
  await play(
    card,
    [
      { ...from(at), scale: 1 },
      { translate: landing, scale: 0.12, opacity: 0 },
    ],
    {
      duration: 380,
      easing: 'cubic-bezier(0.5, 0, 0.75, 0)',
    },
  );
  tab.animate({ scale: [1, 1.1, 1] }, { duration: 280, easing: 'ease-out' });
}

export async function fadeOut(card: HTMLElement | null, duration: number) {
  if (!card || reducedMotion()) return;
  await play(card, [{ opacity: 1 }, { opacity: 0 }], { duration, easing: 'ease-out' });
}

export function springBack(card: HTMLElement, at: Point) {
  Object.assign(card.style, { translate: '', opacity: '' });
  if (reducedMotion()) return;
  card.animate([from(at), { translate: '0 0', opacity: 1 }], { duration: 180, easing: 'ease-out' });
}
