import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import { avatarFallback } from '../../frame/avatars/avatar-fallback.ts';
import { StreamerAvatar } from '../../frame/avatars/streamer-avatar.tsx';
import { useLiveStatus } from '../../stores/live-status-mirror.ts';

interface JobAvatarProps {
  title: string;
  streamer: Streamer | null;
}

/** The streamer whose video it is; without one, the first letter of the title. */
export function JobAvatar({ title, streamer }: JobAvatarProps) {
  const live = useLiveStatus();
  if (streamer) return <StreamerAvatar streamer={streamer} photo={live?.[streamer.id]?.avatarUrl} />;
  const { initial, background } = avatarFallback(title || 'clip');
  return (
    <span className="sv-avatar" style={{ background }} aria-hidden>
      {initial}
    </span>
  );
}
