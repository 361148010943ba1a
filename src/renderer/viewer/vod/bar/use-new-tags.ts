import { useEffect, useRef, useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';

const STAGGER_MS = 40;
const STAGGER_MOST_MS = 700;
const DROP_MS = 600;

/**
 * The highlights that have been found while the user looks on, with the delay in ms after which each drops in. Those that
 * were there from the start stand still.
 */
export function useNewTags(list: readonly Highlight[], isFinding: boolean): ReadonlyMap<Highlight, number> {
  const [fresh, setFresh] = useState<ReadonlyMap<Highlight, number>>(new Map());
  const seen = useRef({ starts: new Set<number>(), found: false });
  if (isFinding) seen.current.found = true;
  useEffect(() => {
    const { starts, found } = seen.current;
    const isNew = ({ start }: Highlight) => (starts.size ? !starts.has(start) : found);
    const added = list.filter(isNew).sort((one, other) => one.start - other.start);
    seen.current = { starts: new Set(list.map(({ start }) => start)), found: found && list.length === 0 };
    if (!added.length) return;
    const step = Math.min(STAGGER_MS, STAGGER_MOST_MS / added.length);
    setFresh(new Map(added.map((highlight, place) => [highlight, Math.round(place * step)])));
    const timer = setTimeout(() => setFresh(new Map()), DROP_MS + step * added.length);
    return () => clearTimeout(timer);
  }, [list]);
  return fresh;
}
