import './vod-picture.css';
import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { SITE_NAMES } from '../../../../shared/links/site-hosts.ts';
import type { VodInfo } from '../../../../shared/vods/vod-info.ts';
import { explainFailure } from '../../../../shared/words/failure.ts';
import { topBarMessages } from '../../../frame/top-bar/top-bar-messages.ts';
import { useStore } from '../../../stores/store.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { setLevel, stepLevel } from '../../../widgets/volume-level.ts';
import { useWheelVolume } from '../../../widgets/wheel-volume.ts';
import { commonMessages } from '../../../words/common-messages.ts';
import { GetHelp } from '../../../words/get-help.tsx';
import { useT } from '../../../words/use-t.ts';
import { placeVideo } from '../../player/place-video.ts';
import { VolumeControl } from '../../player/volume-control.tsx';
import { viewerMessages } from '../../viewer-messages.ts';
import { vodMessages } from '../vod-messages.ts';
import { useOnline } from './use-online.ts';
import { useStallWatch } from './use-stall-watch.ts';
import { useVodSound } from './use-vod-player.ts';
import { SPEEDS, type VodPlayer } from './vod-player.ts';

interface VodPictureProps {
  player: VodPlayer;
  info: VodInfo;
  /** Lies over the picture. */
  children?: ReactNode;
}

/** The picture with its controls, and why there is none. */
export function VodPicture({ player, info, children }: VodPictureProps) {
  const t = useT();
  const slot = useRef<HTMLDivElement>(null);
  const { isPlaying, failure, speed } = useStore(player.state);
  const { level, isMuted, setIsMuted } = useVodSound(player);
  const { onWheel, showing } = useWheelVolume((step) => !isMuted && stepLevel(step));
  useLayoutEffect(() => {
    if (slot.current) placeVideo(player.video, slot.current);
  }, [player]);
  const next = SPEEDS[(SPEEDS as readonly number[]).indexOf(speed) + 1] ?? SPEEDS[0];
  return (
    <section
      className="sv-vod-picture"
      data-paused={isPlaying ? undefined : ''}
      data-showing={showing && !isMuted ? '' : undefined}
      onWheel={({ nativeEvent }) => onWheel(nativeEvent)}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Space does the same */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: Space does the same */}
      <div ref={slot} className="sv-picture" onClick={player.toggle} />
      <PictureState player={player} info={info} />
      <div className="sv-vod-controls">
        {!failure && (
          <button
            type="button"
            className="btn sv-glass sv-icon"
            aria-label={t(isPlaying ? viewerMessages.pause : viewerMessages.play)}
            onClick={player.toggle}
          >
            <Icon name={isPlaying ? 'i-pause' : 'i-play'} />
          </button>
        )}
        <button
          type="button"
          className="btn sv-glass"
          title={t(vodMessages.playbackSpeed)}
          aria-label={t(vodMessages.playbackSpeed)}
          onClick={() => player.setSpeed(next)}
        >
          {speed}×
        </button>
        <VolumeControl
          name={info.uploader ?? info.title}
          on={!isMuted}
          level={level}
          showing={showing && !isMuted}
          onMute={() => setIsMuted(!isMuted)}
          onLevel={setLevel}
        />
      </div>
      {children}
    </section>
  );
}

function PictureState({ player, info: { growing, platform } }: Omit<VodPictureProps, 'children'>) {
  const t = useT();
  const { isLoading, failure } = useStore(player.state);
  const isSlow = useStallWatch(player, growing);
  const isOnline = useOnline();
  const isLost = failure !== null;
  useEffect(() => {
    if (!isLost) return;
    addEventListener('online', player.tryAgain);
    return () => removeEventListener('online', player.tryAgain);
  }, [isLost, player]);
  if (failure) {
    return (
      <div className="sv-vod-state" data-failed="">
        <b role="alert">
          {explainFailure(t, t(vodMessages.vodFailed), isOnline ? null : 'connection')} <GetHelp />
        </b>
        <button type="button" className="btn sv-main" onClick={player.tryAgain}>
          {t(commonMessages.tryAgain)}
        </button>
      </div>
    );
  }
  if (!isLoading) return null;
  const site = SITE_NAMES[platform];
  return (
    <div className="sv-vod-state">
      <span className="sv-spinner" role="status" aria-label={t(viewerMessages.loading)} />
      {isSlow && <b>{isOnline ? t(viewerMessages.siteSlow, { site }) : t(topBarMessages.waitingConnection)}</b>}
    </div>
  );
}
