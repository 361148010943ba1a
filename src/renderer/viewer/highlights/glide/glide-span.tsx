import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { type GlideSegment, restOfSegment, segmentAt, segmentEasing } from './glide-segment.ts';

interface GlideSpanProps {
  segment: GlideSegment | null;
  /** What it shows without one, from 0 to 1. */
  value: number;
  /** A value as the element's transform. */
  draw: (value: number) => string;
  className?: string;
  children?: ReactNode;
}

/** Moves along a segment by one transition, with no work for each picture. */
export function GlideSpan({ segment, value, draw, className, children }: GlideSpanProps) {
  const span = useRef<HTMLSpanElement>(null);
  const followed = useRef<GlideSegment | null>(null);
  useLayoutEffect(() => {
    const element = span.current;
    if (!element) return;
    const { style } = element;
    if (!segment) {
      followed.current = null;
      style.transition = 'none';
      style.transform = draw(value);
      return;
    }
    if (segment === followed.current) return;
    const now = Date.now();
    if (!followed.current) {
      style.transition = 'none';
      style.transform = draw(segmentAt(segment, now));
      // It has to stand there before it can move away.
      void getComputedStyle(element).transform;
    }
    const rest = restOfSegment(segment, now);
    style.transition = rest.ms > 0 ? `transform ${rest.ms}ms ${segmentEasing(rest)}` : 'none';
    style.transform = draw(segment.to);
    followed.current = segment;
  });
  return (
    <span ref={span} className={className}>
      {children}
    </span>
  );
}
