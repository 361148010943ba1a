/*
 * Feeds the side panel from the stores, the moments and the review, and keeps its two tabs from
 * being active at once. Settings, clips and the running batch are read here; the rest comes from
 * the screen above. Both lists are made here and passed down as nodes, so the panel only places
 * them.
 */
import type { VodInfo, VodPreviews } from '../../../../shared/vods/vod-info.ts';
import { useClips } from '../../../stores/clips-mirror.ts';
import { useSettings } from '../../../stores/settings-store.ts';
import { useStore } from '../../../stores/store.ts';
import { CaptionStyleMenu } from '../../highlights/captions/caption-style-menu.tsx';
import { MomentsList } from '../moments/moments-list.tsx';
import { setTitle } from '../moments/set-title.ts';
import { titleOf, type VodMoment } from '../moments/vod-moment.ts';
import type { VodMoments } from '../moments/vod-moments.ts';
import type { useVodPictures } from '../pictures/use-vod-pictures.ts';
import type { useHighlights } from '../review/use-highlights.ts';
import type { SideTab } from '../review/use-review.ts';
import { HighlightsTab } from './highlights-tab.tsx';
import { SidePanel } from './side-panel.tsx';

interface VodSideProps {
  info: VodInfo;
  previews: VodPreviews | null;
  pictures: ReturnType<typeof useVodPictures>;
  vodMoments: VodMoments;
  /** Those that show. */
  moments: readonly VodMoment[];
  reviewed: ReturnType<typeof useHighlights>;
  tab: SideTab;
  onTab: (tab: SideTab) => void;
  onSeek: (time: number) => void;
  onSave: () => void;
}

/** The highlights of the VOD beside the clips of the user. */
export function VodSide({ info, previews, pictures, vodMoments, moments, reviewed, tab, ...on }: VodSideProps) {
  const [settings, updateSettings] = useSettings();
  const clips = useClips()?.clips ?? null;
  // Read here so that the save button and the list of moments always go by the same batch.
  const batch = useStore(vodMoments.batch);
  const { search, found, captions, marking, review } = reviewed;
  // Shared by the list of moments and the highlight's panel, so that a title reads and changes the
  // same way in both.
  const titles = {
    titleOf: (moment: VodMoment) => titleOf(moment, clips),
    onTitle: (moment: VodMoment, title: string) => setTitle(vodMoments, moment, title),
  };
  // Going to the moments closes the open highlight, and going to the highlights lets go of the
  // selected moment. Closing keeps lastOpened, so the highlights list can still tell which one was
  // open last.
  const showTab = (next: SideTab) => {
    on.onTab(next);
    if (next === 'moments') review.close();
    else marking.select(null);
  };
  // The tab counts all showing moments, the save button only those without a clip: of 5 moments
  // with 2 clipped, the tab says 5 and the button 3. In the highlights tab, found is given again
  // after the spread because it is known not to be null there.
  return (
    <SidePanel
      search={search}
      found={found}
      captions={captions}
      moments={moments.length}
      marks={moments.filter(({ clipId }) => !clipId).length}
      batch={batch}
      tab={tab}
      onTab={showTab}
      onSave={on.onSave}
      styleMenu={
        <CaptionStyleMenu
          settings={settings}
          onChange={(patch) => void updateSettings(patch)}
          isRewriting={captions.isRewriting}
          spoken={found?.done.language}
        />
      }
      highlightsList={
        found && (
          <HighlightsTab
            {...reviewed}
            {...titles}
            found={found}
            growing={info.growing}
            moments={moments}
            pictureAt={pictures.card}
          />
        )
      }
      momentsList={
        <MomentsList
          {...titles}
          moments={moments}
          previews={previews}
          batch={batch}
          selected={marking.selected}
          onSelect={marking.select}
          onGo={({ start }) => on.onSeek(start)}
          onRemove={marking.remove}
        />
      }
    />
  );
}
