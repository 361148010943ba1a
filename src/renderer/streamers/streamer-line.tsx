import './streamer-line.css';
import type { ReactNode } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { SITE_NAMES } from '../../shared/links/site-hosts.ts';
import { StreamerAvatar } from '../frame/avatars/streamer-avatar.tsx';

export type Channel = Pick<Streamer, 'platform' | 'channel' | 'name'>;

interface StreamerLineProps {
  streamer: Channel;
  photo?: string | null | undefined;
  /** The second line, where it says more than the site. */
  detail?: ReactNode;
  children?: ReactNode;
}

/** A streamer's picture, name and site, and at the end of the line what can be done with them. */
export const StreamerLine = ({ streamer, photo, detail, children }: StreamerLineProps) => (
  <>
    <StreamerAvatar streamer={streamer} photo={photo} />
    <span className="sv-streamer-name">
      <b dir="auto">{streamer.name}</b>
      <span className="sv-note">{detail ?? SITE_NAMES[streamer.platform]}</span>
    </span>
    {children}
  </>
);

interface StreamerTickProps extends Omit<StreamerLineProps, 'children'> {
  checked: boolean;
  onChange: () => void;
}

/** One streamer of a list to choose from. */
export const StreamerTick = ({ checked, onChange, ...line }: StreamerTickProps) => (
  <label className="sv-row">
    <StreamerLine {...line}>
      <input type="checkbox" className="sv-check" checked={checked} onChange={onChange} />
    </StreamerLine>
  </label>
);
