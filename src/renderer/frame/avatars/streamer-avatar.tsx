import './streamer-avatar.css';
import { useState } from 'react';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { avatarKey } from '../../../shared/live/avatar-key.ts';
import { useAppInfo } from '../../stores/app-info.ts';
import { avatarUrl } from '../../stores/avatar-address.ts';
import { useLiveCheck } from '../../stores/live-status-mirror.ts';
import { Icon } from '../../widgets/icon.tsx';
import { avatarFallback } from './avatar-fallback.ts';

interface StreamerAvatarProps {
  streamer: Pick<Streamer, 'platform' | 'channel' | 'name'>;
  /** A picture that is newer than the one the live checks saw last. */
  photo?: string | null | undefined;
  className?: string;
  /** Marks the platform in the corner; YouTube has no mark. */
  badge?: boolean;
}

/** A streamer's round picture, over the initial that stands in for it. */
export function StreamerAvatar({ streamer, photo, className = 'av', badge = false }: StreamerAvatarProps) {
  const { lastAvatar } = useLiveCheck();
  const service = useAppInfo()?.avatarService;
  const [failed, setFailed] = useState<string>();
  const { initial, background } = avatarFallback(streamer.name);
  const picture = photo || lastAvatar[avatarKey(streamer)] || (service && avatarUrl(streamer, service));
  const platform = badge && streamer.platform !== 'youtube' ? streamer.platform : null;
  return (
    <span
      className={`sv-avatar ${className}${platform ? ' has-badge' : ''}`}
      style={{ background }}
      title={streamer.name}
    >
      <span className="initial">{initial}</span>
      {picture && picture !== failed && (
        <img src={picture} alt="" loading="lazy" referrerPolicy="no-referrer" onError={() => setFailed(picture)} />
      )}
      {platform && (
        <span className={`platform-badge ${platform}`} aria-hidden>
          <Icon name={`brand-${platform}`} />
        </span>
      )}
    </span>
  );
}
