/*
 * Draws the face and name of a streamer, followed by uptime, viewers and stream title as far as
 * the settings ask for them and the live status knows them. While either of those is missing, face
 * and name stand alone.
 */
import type { Streamer } from '../../../../shared/accounts/accounts-document.ts';
import { StreamerAvatar } from '../../../frame/avatars/streamer-avatar.tsx';
import { formatUptime, formatViewerCount } from '../../../frame/display-formats.ts';
import { useLiveStatus } from '../../../stores/live-status-mirror.ts';
import { useSettings } from '../../../stores/settings-store.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { tileMessages } from './tile-messages.ts';

/** Whose stream it is, for how long it runs and before how many. */
export function TileTitle({ streamer }: { streamer: Streamer }) {
  const t = useT();
  const [settings] = useSettings();
  const status = useLiveStatus()?.[streamer.id];
  // A status that isn't live is dropped whole, so no title or count from it can show.
  const live = status?.live ? status : null;
  // Worked out at each drawing; no timer here moves it on, so it changes only when something else
  // redraws the title.
  const uptime = settings?.showUptime && live?.startedAt ? formatUptime(Date.now() - live.startedAt, t) : null;
  // Null means "don't show". 0 viewers is a real count, which is why the checks below compare with
  // null instead of testing for truth.
  const viewers = settings?.showViewers ? (live?.viewers ?? null) : null;
  const stats = [
    uptime && t(tileMessages.liveFor, { time: uptime }),
    viewers !== null && t(tileMessages.viewerCount, { count: viewers }),
  ];
  return (
    <span className="sv-tile-title">
      <StreamerAvatar streamer={streamer} />
      <b dir="auto">{streamer.name}</b>
      {(uptime || viewers !== null) && (
        <span className="sv-tile-stats" title={stats.filter(Boolean).join(' · ')}>
          {uptime && <span>{uptime}</span>}
          {viewers !== null && (
            <span>
              <Icon name="i-users" />
              {formatViewerCount(viewers, t.language)}
            </span>
          )}
        </span>
      )}
      {settings?.showStreamTitle && live?.title && (
        <span className="sv-tile-topic" dir="auto">
          {live.title}
        </span>
      )}
    </span>
  );
}
