import { useEffect, useRef } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { WANTED_MAX } from '../../../../shared/highlights/limits.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';

/** A quick scroll tells only where it stops. */
const WANTED_AFTER_MS = 150;

const tell = (vodId: VodId, wanted: { place: number; time: number }[]) => {
  strovia.highlightsWanted(vodId, wanted).catch(() => {});
};

/**
 * Tells the main process whose captions and pictures to make first. `hasWork`: there may be any; once there is none, or the
 * screen goes, nothing is wanted.
 */
export function useWanted(
  vodId: VodId,
  found: readonly Highlight[] | null,
  wanted: readonly Highlight[],
  hasWork: boolean,
) {
  const places = (found ? wanted : [])
    .map((highlight) => ({ place: found?.indexOf(highlight) ?? -1, time: highlight.time }))
    .filter(({ place }) => place >= 0)
    .slice(0, WANTED_MAX);
  const latest = useRef(places);
  useEffect(() => {
    latest.current = places;
  });
  const told = JSON.stringify(places);
  const isFound = found !== null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same list in another array is no other list
  useEffect(() => {
    if (!isFound) return;
    const timer = setTimeout(() => tell(vodId, latest.current), WANTED_AFTER_MS);
    return () => clearTimeout(timer);
  }, [vodId, isFound, told]);
  useEffect(() => {
    if (hasWork) return () => tell(vodId, []);
  }, [vodId, hasWork]);
}
