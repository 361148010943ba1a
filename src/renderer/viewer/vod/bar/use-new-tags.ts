import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';

const STAGGER_MS = 40;
const STAGGER_MOST_MS = 700;
const DROP_MS = 600;

const stepOf = (count: number) => Math.min(STAGGER_MS, STAGGER_MOST_MS / count);

/** By the time of each new highlight, the delay in ms after which its tag drops in. */
export type NewTags = ReadonlyMap<number, number>;
const NONE: NewTags = new Map();

/**
 * The highlights that have been found while the user looks on. Those that were there from the start stand still. It has to
 * be asked also while there is no list yet: that is when the search is seen.
 */
export function useNewTags(list: readonly Highlight[], isFinding: boolean): NewTags {
  const [fresh, setFresh] = useState(NONE);
  const seen = useRef({ times: new Set<number>(), found: false });
  if (isFinding) seen.current.found = true;
  // Before the next picture, or they would stand there for a moment first.
  useLayoutEffect(() => {
    const { times, found } = seen.current;
    const now = list.map(({ time }) => time).sort((one, other) => one - other);
    const added = now.filter((time) => (times.size ? !times.has(time) : found));
    seen.current = { times: new Set(now), found: found && list.length === 0 };
    if (added.length) setFresh(new Map(added.map((time, place) => [time, Math.round(place * stepOf(added.length))])));
  }, [list]);
  useEffect(() => {
    if (!fresh.size) return;
    const timer = setTimeout(() => setFresh(NONE), DROP_MS + stepOf(fresh.size) * fresh.size);
    return () => clearTimeout(timer);
  }, [fresh]);
  return fresh;
}
