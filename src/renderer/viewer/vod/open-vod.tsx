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
import { CaptionStyleMenu } from '../highlights/captions/caption-style-menu.tsx';
import { NotAClipNote } from '../highlights/note/not-a-clip-note.tsx';
import { VodCloseUp } from './close-up/vod-close-up.tsx';
import { MarkActions } from './moments/mark-actions.tsx';
import { MomentsList } from './moments/moments-list.tsx';
import { SavingStatus } from './moments/saving-status.tsx';
import { setTitle } from './moments/set-title.ts';
import { useSaving } from './moments/use-saving.ts';
import { momentStatus, shownMoments, titleOf, type VodMoment } from './moments/vod-moment.ts';
import { momentsOf } from './moments/vod-moments.ts';
import { useVodPictures } from './pictures/use-vod-pictures.ts';
import { leavePlayer, useVodPlayer } from './playback/use-vod-player.ts';
import { VodPicture } from './playback/vod-picture.tsx';
import { searchKeyOf, useHighlights } from './review/use-highlights.ts';
import type { SideTab } from './review/use-review.ts';
import { HighlightsTab } from './side/highlights-tab.tsx';
import { SidePanel } from './side/side-panel.tsx';
import { VodTimeline } from './timeline.tsx';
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
  const [settings, updateSettings] = useSettings();
  const [length, setLength] = useState<number | null>(null);
  const seconds = length ?? settings?.captureSeconds ?? 30;
  const player = useVodPlayer(vodId, info, back);
  const { duration, hasShown } = useStore(player.state);
  const [vodMoments] = useState(() => momentsOf(info.key));
  const batch = useStore(vodMoments.batch);
  const clips = useClips()?.clips ?? null;
  const moments = shownMoments(useStore(vodMoments.moments), clips);
  const marks = moments.filter(({ clipId }) => !clipId);
  const visit = useVodVisit(back !== null);
  const visited = { vodId, player, vodMoments, clipLength: seconds };
  useVisitReports(visit, visited);
  const saving = useSaving(vodId, vodMoments, visit.saved);
  const [tab, setTab] = useState<SideTab>('highlights');
  const reviewed = useHighlights({ vodId, info, player, vodMoments, moments, visit, settings, seconds, onTab: setTab });
  const { search, found, captions, marking, highlights, clipping, passing } = reviewed;
  useVodKeys({ player, marking, highlights, clipping, passing });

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
  const isBare = hasShown && !info.previews;
  const pictures = useVodPictures({ vodId, searchKey: searchKeyOf(info), duration, previews, isBare });
  const picked = highlights.opened ? undefined : moments.find(({ id }) => id === marking.selected);
  const line = { duration, time: player.time, onSeek: player.seekTo, onScrub: player.scrubTo };
  const keepCentred = settings?.keepClipCentred ?? false;
  const titled = { titleOf: (moment: VodMoment) => titleOf(moment, clips) };
  const onTitle = (moment: VodMoment, title: string) => setTitle(vodMoments, moment, title);
  const showTab = (next: SideTab) => {
    setTab(next);
    if (next === 'moments') highlights.close();
    else marking.select(null);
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
          {passing.note && (
            <NotAClipNote
              key={passing.note.highlight.time}
              captions={captions.isOn}
              thanked={passing.note.thanked}
              onReason={passing.say}
              onSend={passing.send}
              onUndo={() => passing.undo?.()}
              onClose={passing.closeNote}
            />
          )}
        </VodPicture>
        <SidePanel
          search={search}
          found={found}
          captions={captions}
          moments={moments.length}
          marks={marks.length}
          batch={batch}
          tab={tab}
          onTab={showTab}
          onSave={saving.save}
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
                {...titled}
                found={found}
                review={highlights}
                growing={info.growing}
                moments={moments}
                pictureAt={pictures.card}
                onTitle={onTitle}
              />
            )
          }
          momentsList={
            <MomentsList
              {...titled}
              moments={moments}
              previews={previews}
              batch={batch}
              selected={marking.selected}
              onSelect={marking.select}
              onTitle={onTitle}
              onGo={({ start }) => player.seekTo(start)}
              onRemove={marking.remove}
            />
          }
        />
        <VodTimeline
          {...line}
          vodId={vodId}
          info={info}
          previews={previews}
          pictures={pictures}
          reviewed={reviewed}
          moments={moments}
          keepCentred={keepCentred}
          onMarkChange={({ id, start, end }) => vodMoments.change(id, { start, end })}
        />
        <footer>
          <MarkActions marking={marking} highlights={highlights} seconds={seconds} />
          {picked && (
            <VodCloseUp
              key={picked.id}
              {...line}
              pictureAt={pictures.film && pictures.along}
              mark={picked}
              editable={['marked', 'next'].includes(momentStatus(picked, batch))}
              fps={info.fps}
              keepCentred={keepCentred}
              onMarkChange={({ id, start, end }) => vodMoments.change(id, { start, end })}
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
