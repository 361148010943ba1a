import './streamer-line.css';
import type { ReactNode } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { SITE_NAMES } from '../../shared/links/site-hosts.ts';
import { StreamerAvatar } from '../frame/avatars/streamer-avatar.tsx';

export type Channel = Pick<Streamer, 'platform' | 'channel' | 'name'>;

interface StreamerLineProps {
  streamer: Channel;
  photo?: string | null;
  children?: ReactNode;
}

/** A streamer's picture, name and site, and at the end of the line what can be done with them. */
export const StreamerLine = ({ streamer, photo, children }: StreamerLineProps) => (
  <>
    <StreamerAvatar streamer={streamer} photo={photo} />
    <span className="sv-streamer-name">
      <b>{streamer.name}</b>
      <span className="sv-note">{SITE_NAMES[streamer.platform]}</span>
    </span>
    {children}
  </>
);

interface StreamerTickProps {
  streamer: Streamer;
  checked: boolean;
  onChange: () => void;
}

/** One streamer of a list to choose from. */
export const StreamerTick = ({ streamer, checked, onChange }: StreamerTickProps) => (
  <label className="sv-row">
    <StreamerLine streamer={streamer}>
      <input type="checkbox" className="sv-check" checked={checked} onChange={onChange} />
    </StreamerLine>
  </label>
);
