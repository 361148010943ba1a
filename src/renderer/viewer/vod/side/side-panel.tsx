/*
 * Lays out the panel beside the picture: the tabs, the search or its find button, the list of the
 * chosen tab and the save button. What exists (a search stage, a result, moments or a running
 * batch) decides whether it shows at all, whether it has tabs and which tab is really on. From
 * that follows where a running search is drawn: in the place of the find button, or above the
 * lists. The lists come in ready-made, and the search parts follow the figures themselves, so only
 * the stage is read here.
 */
import './side-panel.css';
import { type ReactNode, useId, useState } from 'react';
import { useT } from '../../../words/use-t.ts';
import { weekHours } from '../../highlights/figures/weekly-hours.ts';
import { CaptionsWritten } from '../../highlights/find/captions-written.tsx';
import { NoHours } from '../../highlights/find/no-hours.tsx';
import type { FollowedSearch } from '../../highlights/follow/followed-search.ts';
import { highlightMessages } from '../../highlights/highlight-messages.ts';
import type { SaveBatch } from '../moments/vod-moment.ts';
import type { Found } from '../review/use-found.ts';
import type { HighlightCaptions } from '../review/use-highlight-captions.ts';
import type { SideTab } from '../review/use-review.ts';
import { vodMessages } from '../vod-messages.ts';
import { SearchButton, SearchElsewhere, SearchLight, useSearchStage } from './search-part.tsx';

interface SidePanelProps {
  search: FollowedSearch;
  found: Found | null;
  captions: HighlightCaptions;
  /** How many moments and marks of the user there are. */
  moments: number;
  /**
   * Those not clipped yet, which the save button counts.
   */
  marks: number;
  batch: SaveBatch | null;
  tab: SideTab;
  onTab: (tab: SideTab) => void;
  onSave: () => void;
  styleMenu: ReactNode;
  highlightsList: ReactNode;
  momentsList: ReactNode;
}

/** Beside the picture: what was found in the VOD, and what the user makes of it. */
export function SidePanel({ search, found, captions, moments, marks, batch, onTab, ...props }: SidePanelProps) {
  const t = useT();
  const id = useId();
  const stage = useSearchStage(search);
  // Set when the user starts a search from the find button, and not set back while the panel is
  // mounted.
  const [isAsked, setIsAsked] = useState(false);
  const hasHighlights = stage !== null || found !== null;
  const hasMoments = moments > 0 || batch !== null;
  // Has to come after the hooks above, which must run on every render.
  if (!hasHighlights && !hasMoments) return null;

  // Left out only when a search is all there is. Without highlights the header stays, with the
  // moments tab alone.
  const hasTabs = !hasHighlights || found !== null || hasMoments;
  // The wanted tab gives way to what exists: with 'highlights' wanted but no stage and no result,
  // 'moments' is on.
  const tab = !hasHighlights ? 'moments' : hasTabs ? props.tab : 'highlights';
  /** The service looks by itself whether the VOD costs hours. */
  const isUnasked = stage === 'checking' && !isAsked;
  // While 'checking' that nobody asked for, this is false: the search then shows above the lists
  // and can be stopped there. Once the user has asked, the same stage takes the place of the find
  // button.
  const isHere = tab === 'highlights' && (stage === 'working' || stage === 'checking') && !isUnasked;
  // Captions are counted over all highlights, not just the shown ones: 9 settled of 12 is still
  // writing. Without a result this is 0, and nothing counts as being written.
  const all = found?.list.all.length ?? 0;
  const isWriting = captions.isOn && captions.settled < all;
  // An undefined count leaves the number out, while 0 is shown.
  const tabButton = (each: SideTab, name: string, count: number | undefined) => (
    <button
      type="button"
      role="tab"
      className={each === tab ? 'on' : undefined}
      aria-selected={each === tab}
      aria-controls={id}
      onClick={() => onTab(each)}
    >
      {name} {count !== undefined && <span>{count}</span>}
    </button>
  );
  return (
    <aside className="sv-card sv-side">
      <SearchLight search={search} on={isHere} />
      {hasTabs && (
        <header>
          <div role="tablist" className="segp">
            {hasHighlights && tabButton('highlights', t(highlightMessages.highlights), found?.list.shown.length)}
            {tabButton('moments', t(vodMessages.yourClips), moments)}
          </div>
          {tab === 'highlights' && captions.isOn && Boolean(found?.list.shown.length) && props.styleMenu}
        </header>
      )}
      <div id={id} role={hasTabs ? 'tabpanel' : undefined} className="sv-vod-side-body">
        {stage && stage !== 'offer' && !isHere && <SearchElsewhere search={search} canStop={isUnasked} />}
        {(!stage || stage === 'offer') && isWriting && <CaptionsWritten done={captions.settled} count={all} />}
        {tab === 'moments' && props.momentsList}
        {tab === 'highlights' && (
          <>
            {found?.done.rough && (
              <NoHours resetsAt={found.done.hours?.resetsAt ?? null} perWeek={weekHours(found.done.hours)} rough />
            )}
            <SearchButton search={search} isHere={isHere} alone={!found} onAsked={() => setIsAsked(true)} />
            {props.highlightsList}
          </>
        )}
      </div>
      {(marks > 0 || batch) && (
        <button type="button" className="btn sv-main" disabled={batch !== null} onClick={props.onSave}>
          {batch ? t(vodMessages.saving) : t(vodMessages.saveMoments, { count: marks })}
        </button>
      )}
    </aside>
  );
}
