import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodInfo } from '../../../shared/vods/vod-info.ts';
import { keepVod } from '../../frame/top-bar/vod-place.ts';
import { useClips } from '../../stores/clips-mirror.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { useStore } from '../../stores/store.ts';
import { Toast } from '../../widgets/toast.tsx';
import { CaptureControl } from '../clipping/capture-control.tsx';
import { ClipReceipt } from '../clipping/clip-receipt.tsx';
import { VodSeekBar } from './bar/vod-seek-bar.tsx';
import { VodCloseUp } from './close-up/vod-close-up.tsx';
import { MarkActions } from './moments/mark-actions.tsx';
import { MomentsPanel } from './moments/moments-panel.tsx';
import { SavingStatus } from './moments/saving-status.tsx';
import { useMarking } from './moments/use-marking.ts';
import { useSaving } from './moments/use-saving.ts';
import { momentStatus, shownMoments, type VodMoment } from './moments/vod-moment.ts';
import { momentsOf } from './moments/vod-moments.ts';
import { leavePlayer, useVodPlayer } from './playback/use-vod-player.ts';
import { VodPicture } from './playback/vod-picture.tsx';
import { useSeekBarData } from './use-seek-bar-data.ts';
import { useVodKeys } from './use-vod-keys.ts';
import { reportLeft, useVisitReports, useVodVisit } from './visit/use-vod-visit.ts';
import { VodTopBar } from './vod-top-bar.tsx';

/** A receipt that offers nothing needs no more time. */
const BARE_RECEIPT_MS = 4000;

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
  const { details, comments } = useSeekBarData(vodId, info.platform);
  const [vodMoments] = useState(() => momentsOf(info.key));
  const moments = useStore(vodMoments.moments);
  const batch = useStore(vodMoments.batch);
  const clips = useClips()?.clips ?? null;
  const visit = useVodVisit(back !== null);
  const visited = { vodId, player, vodMoments, clipLength: seconds };
  useVisitReports(visit, visited);
  const saving = useSaving(vodId, vodMoments, visit.saved);
  const marking = useMarking({ player, vodMoments, visit, seconds });
  useVodKeys({ player, ...marking });

  useEffect(() => {
    vodMoments.restore().then(visit.restored, (error) => console.error('[vod] no moments from before', error));
  }, [vodMoments, visit]);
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
  const picked = shownMoments(moments, clips).find(({ id }) => id === marking.selected);
  const line = {
    duration,
    time: player.time,
    previews,
    onSeek: player.seekTo,
    onScrub: player.scrubTo,
    onMarkChange: ({ id, start, end }: VodMoment) => vodMoments.change(id, { start, end }),
  };
  const { receipt, note } = saving;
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
          {note && <Toast note={note} onDone={saving.clearNote} />}
          {receipt && (
            <div className="sv-vod-receipt">
              <ClipReceipt
                key={receipt.key}
                receipt={receipt}
                look={settings?.clipReceiptLook ?? 'pill'}
                stays={receipt.action ? (settings?.clipReceiptSeconds ?? 30) * 1000 || null : BARE_RECEIPT_MS}
                onDone={saving.closeReceipt}
              />
            </div>
          )}
          {batch && <SavingStatus vodId={vodId} site={info.platform} batch={batch} />}
        </VodPicture>
        <MomentsPanel
          vodMoments={vodMoments}
          previews={previews}
          selected={marking.selected}
          onSelect={marking.select}
          onGo={({ start }) => player.seekTo(start)}
          onRemove={marking.remove}
          onSave={saving.save}
        />
        <VodSeekBar
          {...line}
          details={details}
          comments={comments}
          lane={info.platform === 'youtube' || (info.platform === 'twitch' && Boolean(details?.clips?.length))}
          marks={moments.filter(({ clipId }) => !clipId)}
          picked={marking.selected}
          pendingStart={marking.pendingStart}
        />
        <footer>
          <MarkActions marking={marking} seconds={seconds} />
          {picked && (
            <VodCloseUp
              key={picked.id}
              {...line}
              mark={picked}
              editable={['marked', 'next'].includes(momentStatus(picked, batch))}
              fps={info.fps}
              keepCentred={settings?.keepClipCentred ?? false}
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
