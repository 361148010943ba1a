import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodInfo } from '../../../shared/vods/vod-info.ts';
import { keepVod } from '../../frame/top-bar/vod-place.ts';
import { useClips } from '../../stores/clips-mirror.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { useStore } from '../../stores/store.ts';
import { CaptureControl } from '../clipping/capture-control.tsx';
import { VodCloseUp } from './close-up/vod-close-up.tsx';
import { MarkActions } from './moments/mark-actions.tsx';
import { useSaving } from './moments/use-saving.ts';
import type { VodMark } from './moments/vod-mark.ts';
import { isMovable, shownMoments } from './moments/vod-moment.ts';
import { momentsOf } from './moments/vod-moments.ts';
import { OverPicture } from './over-picture.tsx';
import { useVodPictures } from './pictures/use-vod-pictures.ts';
import { leavePlayer, useVodPlayer } from './playback/use-vod-player.ts';
import { VodPicture } from './playback/vod-picture.tsx';
import { EdgeActions } from './review/edge-actions.tsx';
import { searchKeyOf, useHighlights } from './review/use-highlights.ts';
import type { SideTab } from './review/use-review.ts';
import { VodSide } from './side/vod-side.tsx';
import { VodTimeline } from './timeline.tsx';
import { useVodKeys } from './use-vod-keys.ts';
import { reportLeft, useVisitReports, useVodVisit } from './use-vod-visit.ts';
import { VodTopBar } from './vod-top-bar.tsx';

interface OpenVodProps {
  vodId: VodId;
  info: VodInfo;
  /** Where the user had left it, in seconds. */
  back: number | null;
}

/** The screen of a VOD, once it is known what there is to play. */
export function OpenVod({ vodId, info, back }: OpenVodProps) {
  const [settings] = useSettings();
  const [length, setLength] = useState<number | null>(null);
  const seconds = length ?? settings?.captureSeconds ?? 30;
  const player = useVodPlayer(vodId, info, back);
  const { duration, hasShown } = useStore(player.state);
  const [vodMoments] = useState(() => momentsOf(info.key));
  const batch = useStore(vodMoments.batch);
  const clips = useClips()?.clips ?? null;
  const moments = shownMoments(useStore(vodMoments.moments), clips);
  const visit = useVodVisit(back !== null);
  /** Marks from before. */
  const [restored, setRestored] = useState(0);
  const visited = { vodId, player, vodMoments, restored, clipLength: seconds };
  useVisitReports(visit, visited);
  const saving = useSaving(vodId, vodMoments, visit.saved);
  const [tab, setTab] = useState<SideTab>('highlights');
  const reviewed = useHighlights({ vodId, info, player, vodMoments, moments, visit, settings, seconds, onTab: setTab });
  const { marking, review } = reviewed;
  useVodKeys({ player, ...reviewed });

  useEffect(() => {
    vodMoments.restore().then(setRestored, (error) => console.error('[vod] no moments from before', error));
  }, [vodMoments]);
  // A clip that is removed is no longer remembered either.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the clips are read where they are needed
  useEffect(() => vodMoments.remember(), [vodMoments, clips]);
  useLeaving(() => {
    reportLeft(visit, visited);
    keepVod(vodId, player.playhead() || back || 0);
    vodMoments.remember();
    leavePlayer(player);
  });

  // The VOD's own picture comes first, then all the small ones.
  const previews = hasShown ? info.previews : null;
  const isBare = hasShown && !info.previews;
  const pictures = useVodPictures({ vodId, searchKey: searchKeyOf(info), duration, previews, isBare });
  const picked = review.opened ? undefined : moments.find(({ id }) => id === marking.selected);
  const line = {
    duration,
    time: player.time,
    keepCentred: settings?.keepClipCentred ?? false,
    onSeek: player.seekTo,
    onScrub: player.scrubTo,
  };
  const changeMark = ({ id, start, end }: VodMark) => vodMoments.change(id, { start, end });
  const shown = { info, previews, pictures, moments, reviewed };
  return (
    <>
      <VodTopBar>
        <CaptureControl seconds={seconds} onChange={setLength} />
      </VodTopBar>
      <main className="sv-vod">
        <header>
          <b dir="auto">{info.title}</b>
          {info.uploader && <span dir="auto">{info.uploader}</span>}
        </header>
        <VodPicture player={player} info={info}>
          <OverPicture vodId={vodId} site={info.platform} batch={batch} saving={saving} reviewed={reviewed} />
        </VodPicture>
        <VodSide
          {...shown}
          vodMoments={vodMoments}
          tab={tab}
          onTab={setTab}
          onSeek={player.seekTo}
          onSave={saving.save}
        />
        <VodTimeline {...shown} {...line} vodId={vodId} onMarkChange={changeMark} />
        <footer>
          {review.opened ? (
            <EdgeActions review={review} />
          ) : (
            <MarkActions marking={marking} seconds={seconds} moments={moments.length} />
          )}
          {picked && (
            <VodCloseUp
              key={picked.id}
              {...line}
              pictureAt={pictures.film && pictures.along}
              mark={picked}
              editable={isMovable(picked, batch)}
              fps={info.fps}
              onMarkChange={changeMark}
            />
          )}
        </footer>
      </main>
    </>
  );
}

/** Runs once, as the screen goes. The address is that of the next one by then. */
function useLeaving(leave: () => void) {
  const latest = useRef(leave);
  useLayoutEffect(() => {
    latest.current = leave;
  });
  useLayoutEffect(() => () => latest.current(), []);
}
