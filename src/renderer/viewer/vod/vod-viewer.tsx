import './vod-viewer.css';
import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { VodId } from '../../../shared/links/vod-ids.ts';
import type { VodInfo } from '../../../shared/vods/vod-info.ts';
import { useWatching } from '../../frame/presence-scene.ts';
import { ScreenLink } from '../../frame/routes/screen-link.tsx';
import { TopBar } from '../../frame/top-bar/top-bar.tsx';
import { forgetVod, keepVod, lastVod, placeFor } from '../../frame/top-bar/vod-place.ts';
import { useClips } from '../../stores/clips-mirror.ts';
import { useSettings } from '../../stores/settings-store.ts';
import { useStore } from '../../stores/store.ts';
import { Icon } from '../../widgets/icon.tsx';
import { Toast } from '../../widgets/toast.tsx';
import { useT } from '../../words/use-t.ts';
import { viewerMessages } from '../../words/viewer-messages.ts';
import { CaptureControl } from '../clipping/capture-control.tsx';
import { captureText } from '../clipping/capture-text.ts';
import { ClipReceipt } from '../clipping/clip-receipt.tsx';
import { videoFrame } from '../player/video-frame.ts';
import { VodSeekBar } from './bar/vod-seek-bar.tsx';
import { VodCloseUp } from './close-up/vod-close-up.tsx';
import { MomentsList } from './moments/moments-list.tsx';
import { SavingStatus } from './moments/saving-status.tsx';
import { useSaving } from './moments/use-saving.ts';
import { clipSpan, markBetween } from './moments/vod-mark.ts';
import { momentStatus, shownMoments, titleOf, type VodMoment } from './moments/vod-moment.ts';
import { momentsOf } from './moments/vod-moments.ts';
import { dropKept } from './playback/kept-player.ts';
import { leavePlayer, useVodPlayer } from './playback/use-vod-player.ts';
import { VodPicture } from './playback/vod-picture.tsx';
import { useSeekBarData } from './use-seek-bar-data.ts';
import { useVodKeys } from './use-vod-keys.ts';
import { reportLeft, useVisitReports, useVodVisit } from './visit/use-vod-visit.ts';
import type { MarkedBy } from './visit/vod-visit.ts';

/** Wide enough to be remembered, and no wider. */
const MOMENT_PICTURE_WIDTH = 128;
/** A receipt that offers nothing needs no more time. */
const BARE_RECEIPT_MS = 4000;

/** A past broadcast, to be watched and clipped. */
export function VodViewer({ vodId }: { vodId: VodId }) {
  const t = useT();
  const [back] = useState(() => placeFor(vodId, lastVod()));
  const [info, setInfo] = useState<VodInfo | null>();
  useWatching(info === null ? 0 : 1);
  useEffect(() => {
    // The one that was opened last is the one that the tab leads back to.
    keepVod(vodId, back ?? 0);
    let isCurrent = true;
    const show = (answer: VodInfo | null) => {
      if (!isCurrent) return;
      setInfo(answer);
      if (answer) return;
      forgetVod();
      dropKept();
    };
    strovia.vodInfo(vodId).then(show, (error) => {
      console.error('[vod] a VOD was not opened', error);
      show(null);
    });
    return () => {
      isCurrent = false;
    };
  }, [vodId, back]);
  if (info) return <OpenVod vodId={vodId} info={info} back={back} />;
  return (
    <>
      <VodTopBar />
      <main className="sv-vod">{info === null && <p className="sv-vod-gone">{t(viewerMessages.vodGone)}</p>}</main>
    </>
  );
}

function VodTopBar({ notice, children }: { notice?: ReactNode; children?: ReactNode }) {
  const t = useT();
  const home = (
    <ScreenLink to="home" className="btn sv-quiet">
      <Icon name="i-back" />
      {t(viewerMessages.home)}
    </ScreenLink>
  );
  return (
    <TopBar screen="viewer" notice={notice} leading={home}>
      {children}
    </TopBar>
  );
}

interface OpenVodProps {
  vodId: VodId;
  info: VodInfo;
  /** Where the user had left it, in seconds. */
  back: number | null;
}

function OpenVod({ vodId, info, back }: OpenVodProps) {
  const t = useT();
  const [settings] = useSettings();
  const [length, setLength] = useState<number | null>(null);
  const seconds = length ?? settings?.captureSeconds ?? 30;
  const player = useVodPlayer(vodId, info, back);
  const { duration } = useStore(player.state);
  const { details, comments } = useSeekBarData(vodId, info.platform);
  const [vodMoments] = useState(() => momentsOf(info.key));
  const moments = useStore(vodMoments.moments);
  const batch = useStore(vodMoments.batch);
  const clips = useClips()?.clips ?? null;
  const [selected, setSelected] = useState<number | null>(null);
  const [pendingStart, setPendingStart] = useState<number | null>(null);
  const visit = useVodVisit(back !== null);
  const visited = { vodId, player, vodMoments, clipLength: seconds };
  useVisitReports(visit, visited);
  const saving = useSaving(vodId, vodMoments, visit.saved);

  useEffect(() => {
    vodMoments.restore().then(visit.restored, (error) => console.error('[vod] no moments from before', error));
  }, [vodMoments, visit]);
  // A clip that is removed is no longer remembered either.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the clips are read where they are needed
  useEffect(() => vodMoments.remember(), [vodMoments, clips]);

  const leave = useRef(() => {});
  useLayoutEffect(() => {
    leave.current = () => {
      reportLeft(visit, visited);
      keepVod(vodId, player.playhead() || back || 0);
      vodMoments.remember();
      leavePlayer(player);
    };
  });
  useLayoutEffect(() => () => leave.current(), []);

  const addMark = (from: number, to: number, by: MarkedBy) => {
    if (duration <= 0) return;
    const { start, end } = markBetween(0, from, to, duration);
    const [frame, picture] = [videoFrame(player.video), videoFrame(player.video, MOMENT_PICTURE_WIDTH)];
    visit.marked(by);
    setSelected(vodMoments.add({ start, end, frame, picture }));
  };
  const clipLast = () => {
    const { start, end } = clipSpan(player.playhead(), seconds, duration);
    addMark(start, end, 'clip');
  };
  const markStart = () => duration > 0 && setPendingStart(player.playhead());
  const markEnd = () => {
    const now = player.playhead();
    addMark(pendingStart ?? now - seconds, now, 'hand');
    setPendingStart(null);
  };
  const letGo = () => (pendingStart === null ? setSelected(null) : setPendingStart(null));
  useVodKeys({ player, markStart, markEnd, letGo: pendingStart === null && selected === null ? null : letGo });

  const shown = shownMoments(moments, clips);
  const marks = moments.filter(({ clipId }) => !clipId);
  const picked = shown.find(({ id }) => id === selected);
  const changeMark = ({ id, start, end }: VodMoment) => vodMoments.change(id, { start, end });
  const setTitle = ({ id, clipId }: VodMoment, title: string) => {
    if (!clipId) vodMoments.change(id, { title: title.trim() ? title : '' });
    else strovia.setClipNote([clipId], title).catch((error) => console.error('[vod] a title was not kept', error));
  };
  const lane = info.platform === 'youtube' || (info.platform === 'twitch' && Boolean(details?.clips?.length));
  const along = { duration, time: player.time, previews: info.previews, onMarkChange: changeMark };
  const seeking = { onSeek: player.seekTo, onScrub: player.scrubTo };
  const { receipt, note } = saving;
  const isMarking = pendingStart !== null;
  return (
    <>
      <VodTopBar notice={note && <Toast note={note} onDone={saving.clearNote} />}>
        <CaptureControl seconds={seconds} onChange={setLength} />
      </VodTopBar>
      <main className="sv-vod">
        <header>
          <b dir="auto">{info.title}</b>
          {info.uploader && <span dir="auto">{info.uploader}</span>}
        </header>
        <VodPicture player={player} info={info}>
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
        {(shown.length > 0 || batch) && (
          <aside className="sv-card">
            <h2>
              {t(viewerMessages.yourClips)} <span>{shown.length}</span>
            </h2>
            <MomentsList
              moments={shown}
              previews={info.previews}
              batch={batch}
              selected={selected}
              titleOf={(moment) => titleOf(moment, clips)}
              onSelect={setSelected}
              onTitle={setTitle}
              onGo={({ start }) => player.seekTo(start)}
              onRemove={(id) => {
                vodMoments.remove(id);
                if (id === selected) setSelected(null);
              }}
            />
            {(marks.length > 0 || batch) && (
              <button type="button" className="btn sv-main" disabled={batch !== null} onClick={saving.save}>
                {batch ? t(viewerMessages.saving) : t(viewerMessages.saveMoments, { count: marks.length })}
              </button>
            )}
          </aside>
        )}
        <VodSeekBar
          {...along}
          {...seeking}
          details={details}
          comments={comments}
          lane={lane}
          marks={marks}
          picked={selected}
          pendingStart={pendingStart}
        />
        <footer>
          <button
            type="button"
            className="btn"
            data-marking={isMarking ? '' : undefined}
            title={t(isMarking ? viewerMessages.markEndHint : viewerMessages.markStartHint)}
            onClick={isMarking ? markEnd : markStart}
          >
            {t(isMarking ? viewerMessages.markEnd : viewerMessages.markStart)} <kbd>{isMarking ? 'O' : 'I'}</kbd>
          </button>
          <button type="button" className="btn sv-main" onClick={clipLast}>
            <Icon name="i-scissors" />
            {t(viewerMessages.clipDuration, { duration: captureText(seconds, t) })}
          </button>
          {picked && (
            <VodCloseUp
              key={picked.id}
              {...along}
              {...seeking}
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
