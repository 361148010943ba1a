import { useEffect, useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { WANTED_MAX } from '../../../../shared/highlights/limits.ts';
import type { VodId } from '../../../../shared/links/vod-ids.ts';
import { useStore } from '../../../stores/store.ts';
import { wantedAround } from '../list/wanted-first.ts';
import type { FollowedSearch, ShownSearch } from './followed-search.ts';

/** A quick scroll tells only where it stops. */
const WANTED_AFTER_MS = 150;

interface Wanting {
  /** null: there is no list. */
  readonly found: readonly Highlight[] | null;
  readonly opened: Highlight | null;
  readonly rows: readonly Highlight[];
}

/** Keeps the main process told whose captions and pictures to make first. */
export function wantedHighlights(vodId: VodId) {
  let now: Wanting = { found: null, opened: null, rows: [] };
  let told = '';
  let timer: ReturnType<typeof setTimeout> | undefined;

  const tell = () => {
    const { found, opened, rows } = now;
    if (!found) return;
    // The rows may still be those of the list before, which had the same moments.
    const places = (opened ? wantedAround(opened, found, rows) : rows).map((row) =>
      found.findIndex(({ time }) => time === row.time),
    );
    const wanted = [...new Set(places)]
      .flatMap((place) => (found[place] ? { place, time: found[place].time } : []))
      .slice(0, WANTED_MAX);
    const text = JSON.stringify(wanted);
    if (text === told) return;
    told = text;
    strovia.highlightsWanted(vodId, wanted).catch(() => {});
  };
  return {
    change: (part: Partial<Wanting>) => {
      now = { ...now, ...part };
      clearTimeout(timer);
      timer = setTimeout(tell, WANTED_AFTER_MS);
    },
    /** Nothing more is wanted. */
    end: () => {
      clearTimeout(timer);
      told = '';
      strovia.highlightsWanted(vodId, []).catch(() => {});
    },
  };
}

/** A list is there, or is about to be: its captions are being written. */
const hasList = ({ state }: ShownSearch) =>
  state?.phase === 'done' || (state?.phase === 'processing' && state.captions !== undefined);

/** Answers what hears of other rows; nothing is drawn anew for them. */
export function useWanted(
  vodId: VodId,
  { shown }: FollowedSearch,
  found: readonly Highlight[] | null,
  opened: Highlight | null,
): (rows: readonly Highlight[]) => void {
  const [wanted] = useState(() => wantedHighlights(vodId));
  const [onRows] = useState(() => (rows: readonly Highlight[]) => wanted.change({ rows }));
  useEffect(() => wanted.change({ found, opened }), [wanted, found, opened]);
  const isWorkedOn = useStore({ subscribe: shown.subscribe, current: () => hasList(shown.current()) });
  useEffect(() => (isWorkedOn ? wanted.end : undefined), [wanted, isWorkedOn]);
  return onRows;
}
