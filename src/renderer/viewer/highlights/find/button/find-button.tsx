/*
 * Draws the button that starts a search and then stands for it while it runs. A press reaches the
 * caller only while `working` is false, and aria-disabled instead of disabled keeps the button
 * focusable. Progress goes past React: an effect hands each new value to an outline object held in
 * a ref, which writes the SVG's styles itself. That object is made on mount, and a ResizeObserver
 * gives it a new path when the button's size changes.
 */
import './find-button.css';
import { useLayoutEffect, useRef } from 'react';
import { reducedMotion } from '../../../../themes/reduced-motion.ts';
import { Icon } from '../../../../widgets/icon.tsx';
import { themeEasing } from '../../theme-easing.ts';
import { MorphText } from './morph-text.tsx';
import { outlinePath, progressOutline } from './progress-outline.ts';

const SPINNER = ['#a5e9ed', '#c2c5f1', '#dfb7eb', '#f0c8ce', '#eee0a8', '#c6e8d9', '#acdce9', '#c9b9e9'];
const RING = 1.5;
const PLATE_MS = 520;

interface FindButtonProps {
  label: string;
  working: boolean;
  /** From 0 to 1; null while there is no measure of it. */
  progress: number | null;
  onPress: () => void;
}

/** Begins a search, and then is the search: its words change, its light turns, its outline fills. */
export function FindButton({ label, working, progress, onPress }: FindButtonProps) {
  const button = useRef<HTMLButtonElement>(null);
  const outline = useOutline(button);
  // Layout effects of one component run in the order they are declared, so the outline made in
  // `useOutline` is there at the first fill. No measure counts as 0 and empties the outline.
  useLayoutEffect(() => outline.current?.fill(progress ?? 0, performance.now()), [outline, progress]);
  return (
    <button
      ref={button}
      type="button"
      className="sv-find"
      data-working={working ? '' : undefined}
      data-tracked={working && progress !== null ? '' : undefined}
      aria-disabled={working}
      data-control="find"
      onClick={() => !working && onPress()}
    >
      <span className="sv-find-plate" aria-hidden="true">
        <i className="sv-find-light" />
        <i className="sv-find-face" />
      </span>
      <svg className="sv-find-outline" aria-hidden="true">
        <path className="sv-find-halo" />
        <path />
        <circle r="3.5" />
      </svg>
      {working ? <Spinner /> : <Icon name="i-star" />}
      <MorphText text={label} />
    </button>
  );
}

/**
 * Eight strokes, 45 degrees apart; their opacity rises from 0.4 at the first to 1 at the last.
 */
const Spinner = () => (
  <svg className="sv-find-spinner" viewBox="0 0 20 20" aria-hidden="true">
    {SPINNER.map((colour, place) => (
      <path
        key={colour}
        d="M8.75 2.5A7.6 7.6 0 0 1 11.25 2.5"
        stroke={colour}
        opacity={0.4 + (0.6 * place) / 7}
        transform={`rotate(${place * 45} 10 10)`}
      />
    ))}
  </svg>
);

/** Measured when the button has another size, and never else. */
function useOutline(button: React.RefObject<HTMLButtonElement | null>) {
  const outline = useRef<ReturnType<typeof progressOutline>>(null);
  useLayoutEffect(() => {
    const element = button.current;
    const [halo, line] = element?.querySelectorAll<SVGPathElement>('.sv-find-outline > path') ?? [];
    const head = element?.querySelector<SVGCircleElement>('.sv-find-outline > circle');
    const plate = element?.querySelector('.sv-find-plate');
    if (!element || !halo || !line || !head || !plate) return;
    const drawn = progressOutline({ line, halo, head });
    outline.current = drawn;
    let size: { width: number; height: number } | null = null;
    const measure = () => {
      const { offsetWidth: width, offsetHeight: height } = element;
      if (!width || !height) return;
      const before = size;
      size = { width, height };
      // Comes before the checks for motion, so the outline fits the new size even when the plate
      // does not animate.
      drawn.reshape(outlinePath(width, height, Number.parseFloat(getComputedStyle(element).borderRadius) || 12, RING));
      const hasGrown = before && Math.max(Math.abs(before.width - width), Math.abs(before.height - height)) > 0.5;
      if (!hasGrown || reducedMotion()) return;
      // Starts the plate at its old size and lets it spring to the new one: from 200 to 250 px
      // wide it begins at scale 0.8.
      plate.animate([{ transform: `scale(${before.width / width}, ${before.height / height})` }, {}], {
        duration: PLATE_MS,
        easing: themeEasing('--ease-spring'),
      });
    };
    // Gives the outline its path before the first fill, which draws nothing while the length is 0.
    // The observer's own first report then finds the size unchanged and moves nothing.
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [button]);
  return outline;
}
