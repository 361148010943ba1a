import './streamer-line.css';
import './streamer-row.css';
import type { MouseEvent, ReactNode } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import type { LiveStatus } from '../../shared/live/live-status.ts';
import { StreamerAvatar } from '../frame/avatars/streamer-avatar.tsx';
import { formatViewerCount } from '../frame/display-formats.ts';
import { isGlowing } from '../stores/live-status-mirror.ts';
import { useT } from '../words/use-t.ts';

interface StreamerRowProps {
  streamer: Streamer;
  status: LiveStatus | undefined;
  /** The second line. */
  detail?: string | null | undefined;
  /** For how long the stream runs, where there is room for it. */
  uptime?: string | null | undefined;
  /** What a press does, in words. */
  hint: string;
  /** Shown to a resting pointer in its place. */
  tooltip?: string | null | undefined;
  /** The streamer is being watched. */
  on?: boolean;
  onPress: () => void;
  onEnter?: () => void;
  onContextMenu?: (event: MouseEvent) => void;
  /** Buttons that come with the pointer. */
  children?: ReactNode;
}

/** One of the user's streamers, and whether they are live. */
export function StreamerRow(props: StreamerRowProps) {
  const { streamer, status, detail, uptime, hint, tooltip, on, onPress, onEnter, onContextMenu, children } = props;
  const t = useT();
  const isLive = status?.live ?? false;
  const viewers = isLive && typeof status?.viewers === 'number' ? formatViewerCount(status.viewers, t.language) : null;
  return (
    <li
      className={on ? 'sv-row sv-streamer-row on' : 'sv-row sv-streamer-row'}
      data-flip={streamer.id}
      data-offline={isLive ? undefined : ''}
      data-glow={isGlowing(streamer.id) ? '' : undefined}
      onPointerEnter={onEnter}
      onContextMenu={onContextMenu}
    >
      <button type="button" className="sv-row-press" title={tooltip ?? hint} aria-label={hint} onClick={onPress} />
      <StreamerAvatar streamer={streamer} badge />
      <span className="sv-streamer-name">
        <b dir="auto">{streamer.name}</b>
        {detail && (
          <span className="sv-note" dir="auto">
            {detail}
          </span>
        )}
      </span>
      {(viewers || uptime) && (
        <span className="sv-row-stats">
          {viewers && <span className="sv-row-viewers">{viewers}</span>}
          {uptime && <span>{uptime}</span>}
        </span>
      )}
      <span className="sv-row-actions">{children}</span>
    </li>
  );
}
