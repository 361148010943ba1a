/*
 * Keeps the captions of a found list up to date from two sides: what the main process pushes, and
 * the answer to a question asked for each new `found`. A push is newer than an answer under way,
 * so `updates` is compared before an answer is taken. Captions belong to highlights by their place
 * in the list.
 */
import { useEffect, useRef, useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import type { HighlightCaption } from '../../../../shared/highlights/highlight-caption.ts';
import type { HighlightUsageEvent } from '../../../../shared/highlights/usage-events.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import { reportHighlight } from '../usage/report.ts';

type Captions = readonly HighlightCaption[];

/** The captions of a found list in its order; null while there are none to show. */
export function useCaptions(vodId: VodId, key: HighlightsKey, found: readonly Highlight[] | null): Captions | null {
  const [captions, setCaptions] = useState<Captions | null>(null);
  const updates = useRef(0);
  // Stands before the effect that asks, so the listener is there when the question goes out; what
  // `onVodCaptions` returns ends the listening.
  useEffect(
    () =>
      strovia.onVodCaptions((change) => {
        if (change.key !== key) return;
        updates.current += 1;
        setCaptions(change.captions);
      }),
    [key],
  );
  useEffect(() => {
    if (!found) return;
    const before = updates.current;
    let isCurrent = true;
    strovia.vodCaptions(vodId).then(
      (answer) => answer && isCurrent && updates.current === before && setCaptions(answer),
      (error) => console.warn("[highlights] captions couldn't be asked", error),
    );
    // A late answer for an earlier list or VOD is dropped.
    return () => {
      isCurrent = false;
    };
  }, [vodId, found]);
  // Gets them before the check below, so a limit is reported even where the captions are held
  // back.
  useLimitReports(vodId, captions);
  // Those of another list would stand beside the wrong highlights.
  return captions && found && captions.length <= found.length ? captions : null;
}

/** Each limit is told once. */
function useLimitReports(vodId: VodId, captions: Captions | null) {
  const reported = useRef(new Set<string>());
  useEffect(() => {
    for (const caption of captions ?? []) {
      // Two captions with the same limit give one report, for as long as the component is mounted.
      if (caption.status !== 'limit' || reported.current.has(caption.limit)) continue;
      reported.current.add(caption.limit);
      const limit = { name: 'highlights_limit_shown', limit: caption.limit, hoursLeft: null, hoursNeeded: null };
      reportHighlight(vodId, limit as HighlightUsageEvent);
    }
  }, [vodId, captions]);
}

/**
 * A failure is only logged; the caller isn't told.
 */
export function askForCaption(vodId: VodId, index: number, again: boolean) {
  strovia
    .highlightCaption(vodId, index, again || undefined)
    .catch((error) => console.warn("[highlights] a caption couldn't be asked", error));
}
