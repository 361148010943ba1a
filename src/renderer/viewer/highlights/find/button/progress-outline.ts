import { clamp01 } from '../../../../../shared/highlights/progress.ts';

/** Steps up to this are drawn at once, unless a slide is under way. */
const AT_ONCE = 0.03;
const SLIDE_MS = 650;
const HEAD_FROM = 0.003;
const HEAD_TO = 0.995;

interface Outline {
  readonly line: SVGPathElement;
  readonly halo: SVGPathElement;
  readonly head: SVGCircleElement;
}

/** The middle of the top edge, and clockwise around the button. */
export function outlinePath(width: number, height: number, corner: number, ring: number): string {
  const inset = ring / 2;
  const r = Math.max(0, Math.min(corner, height / 2) - inset);
  const [left, top, right, bottom] = [inset, inset, width - inset, height - inset];
  const arc = (x: number, y: number) => `A${r} ${r} 0 0 1 ${x} ${y}`;
  return [
    `M${width / 2} ${top}`,
    `H${right - r}${arc(right, top + r)}`,
    `V${bottom - r}${arc(right - r, bottom)}`,
    `H${left + r}${arc(left, bottom - r)}`,
    `V${top + r}${arc(left + r, top)}Z`,
  ].join('');
}

/** The outline of a button that fills with the progress of its work. */
export function progressOutline({ line, halo, head }: Outline) {
  let total = 0;
  let filled = 0;
  let slidesUntil = 0;

  function draw(atOnce: boolean) {
    if (!total) return;
    const parts = [line, halo, head];
    for (const { style } of parts) style.transition = atOnce ? 'none' : '';
    const along = clamp01(filled) * total;
    for (const { style } of [line, halo]) {
      style.strokeDasharray = `${total} ${total}`;
      style.strokeDashoffset = `${total - along}`;
    }
    const { x, y } = line.getPointAtLength(Math.min(along, total - 0.01));
    head.style.transform = `translate(${x}px, ${y}px)`;
    head.style.opacity = filled > HEAD_FROM && filled < HEAD_TO ? '1' : '0';
    if (!atOnce) return;
    void getComputedStyle(line).strokeDashoffset;
    for (const { style } of parts) style.transition = '';
  }

  return {
    /** The button has another size. */
    reshape: (path: string) => {
      line.setAttribute('d', path);
      halo.setAttribute('d', path);
      total = line.getTotalLength();
      draw(true);
    },
    fill: (progress: number, now: number) => {
      const isSmall = Math.abs(filled - progress) <= AT_ONCE;
      filled = progress;
      if (!isSmall) slidesUntil = now + SLIDE_MS;
      draw(isSmall && now >= slidesUntil);
    },
  };
}
