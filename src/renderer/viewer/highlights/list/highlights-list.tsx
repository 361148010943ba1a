/*
 * Lists the highlights that haven't been passed over, with the open one's panel in place of its
 * card, and a footer for the covered time and the removed ones. Which one is open, lit or taken
 * comes from the parent; only the tip is state of the list itself. Cards report pointing and
 * peeking, which sets the tip and, for pointing, the light as well. Two hooks work on the list
 * element: one tells which rows are wanted first, the other scrolls a row into sight. Both rely on
 * the items standing in the order of the rows.
 */
import './highlights-list.css';
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Highlight } from '../../../../shared/highlights/highlight.ts';
import { formatHoursMinutes } from '../../../frame/display-formats.ts';
import { useT } from '../../../words/use-t.ts';
import type { CaptionHandle } from '../captions/caption-handle.ts';
import { type FoundList, inRows } from '../found-list.ts';
import { highlightMessages } from '../highlight-messages.ts';
import { isCutOff, SideTip } from '../side-tip.tsx';
import { HighlightCard } from './highlight-card.tsx';
import { LevelTip } from './level-tip.tsx';
import { RemovedMenu } from './removed-menu.tsx';
import { useSeenRows } from './use-seen-rows.ts';

const PICTURE_WIDTH = 104;

interface HighlightsListProps {
  found: FoundList;
  rough: boolean;
  /** Only so many seconds of the VOD were looked through. */
  covers: number | null;
  /** null: the list has no captions. */
  captionOf: ((highlight: Highlight) => CaptionHandle) | null;
  isTaken: (highlight: Highlight) => boolean;
  pictureOf: (highlight: Highlight, width: number) => ReactNode;
  /** The panel stands in place of the highlight's row. */
  opened: { readonly highlight: Highlight; readonly panel: ReactNode } | null;
  /** The one that was open last. */
  near: Highlight | null;
  /**
   * Compared by identity, so it has to be the very object from the found list.
   */
  lit: Highlight | null;
  onOpen: (highlight: Highlight) => void;
  onLight: (highlight: Highlight | null) => void;
  onNotAClip: (highlight: Highlight) => void;
  onPutBack: (highlight: Highlight) => void;
  /** The rows whose pictures and captions are wanted before the others. */
  onWanted: (rows: readonly Highlight[]) => void;
}

/**
 * There is one tip at most: pointing at a picture replaces a caption's tip, and the other way
 * round.
 */
interface Tip {
  readonly highlight: Highlight;
  readonly kind: 'level' | 'caption';
  readonly anchor: HTMLElement;
}

/** The moments of a VOD that are worth a clip. */
export function HighlightsList(props: HighlightsListProps) {
  const { found, rough, covers, captionOf, isTaken, pictureOf, opened, near, lit, ...on } = props;
  const t = useT();
  const list = useRef<HTMLUListElement>(null);
  const rows = inRows(found);
  const [tip, setTip] = useState<Tip | null>(null);
  useSeenRows(list, rows, on.onWanted);
  useRowInView(list, rows, opened?.highlight ?? null, near);
  // What the tip is about may have gone, or show all its words by now.
  useEffect(() => {
    // This runs after every render, as an anchor can go with its row or be replaced by the panel.
    // Clearing the tip renders once more, and then there is nothing left to clear.
    if (tip && !(tip.anchor.isConnected && (tip.kind === 'level' || isCutOff(tip.anchor)))) setTip(null);
  });

  // Passes a highlight over without losing the keyboard's place. The focus has to move before
  // onNotAClip, while the row still stands in the list and its neighbours can be found.
  const pass = (highlight: Highlight) => {
    on.onLight(null);
    const row = document.activeElement?.closest('li');
    // The last row has no next one, so the one before it is taken; a single row has neither, and
    // the focus isn't moved.
    const neighbour = row?.nextElementSibling ?? row?.previousElementSibling;
    neighbour?.querySelector<HTMLElement>('[data-control="open"]')?.focus({ preventScroll: true });
    on.onNotAClip(highlight);
  };
  const card = (highlight: Highlight) => (
    <HighlightCard
      highlight={highlight}
      rough={rough}
      taken={isTaken(highlight)}
      picture={pictureOf(highlight, PICTURE_WIDTH)}
      caption={captionOf?.(highlight) ?? null}
      onOpen={() => on.onOpen(highlight)}
      onPoint={(anchor) => {
        // A null anchor gives null here, which puts the light out.
        on.onLight(anchor && highlight);
        setTip(anchor && { highlight, kind: 'level', anchor });
      }}
      onPeek={(anchor) => setTip(anchor && isCutOff(anchor) ? { highlight, kind: 'caption', anchor } : null)}
      onNotAClip={() => pass(highlight)}
    />
  );
  // found.all still holds the passed-over highlights, so an empty list can tell "all removed" from
  // "none found".
  return (
    <>
      {rows.length > 0 ? (
        <ul ref={list} className="sv-highlights" aria-label={t(highlightMessages.highlights)}>
          {rows.map((highlight) => (
            <li key={highlight.time} data-lit={highlight === lit ? '' : undefined}>
              {opened?.highlight === highlight ? opened.panel : card(highlight)}
            </li>
          ))}
        </ul>
      ) : (
        <p className="sv-hl-none">{t(found.all.length ? highlightMessages.allRemoved : highlightMessages.none)}</p>
      )}
      {tip?.kind === 'level' && <LevelTip {...tip} rough={rough} taken={isTaken(tip.highlight)} />}
      {tip?.kind === 'caption' && <SideTip anchor={tip.anchor}>{captionOf?.(tip.highlight).text}</SideTip>}
      {(covers !== null || found.removed.length > 0) && (
        <footer className="sv-note sv-hl-end">
          {covers !== null && (
            <span>{t(highlightMessages.coversFirst, { length: formatHoursMinutes(covers / 60, t) })}</span>
          )}
          {found.removed.length > 0 && <RemovedMenu removed={found.removed} rough={rough} onPutBack={on.onPutBack} />}
        </footer>
      )}
    </>
  );
}

/** Keeps the open highlight in sight, and at first the one that was open last. */
function useRowInView(
  list: React.RefObject<HTMLElement | null>,
  rows: readonly Highlight[],
  opened: Highlight | null,
  near: Highlight | null,
) {
  // True only until the effect has run once, so that "near" counts when the list appears and not
  // when a panel is closed later.
  const first = useRef(true);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another open highlight is what moves the list
  useLayoutEffect(() => {
    const shown = opened ?? (first.current ? near : null);
    first.current = false;
    // A row that isn't in the list has index -1, which finds no child, so nothing scrolls.
    // "nearest" leaves a row that is already in full view where it is.
    if (shown) list.current?.children[rows.indexOf(shown)]?.scrollIntoView({ block: 'nearest' });
  }, [list, opened?.time]);
}
