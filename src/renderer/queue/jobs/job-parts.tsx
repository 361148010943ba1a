import './job-parts.css';
import type { ReactNode } from 'react';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import type { SocialPlatform } from '../../../shared/accounts/social-platforms.ts';
import type { QueueJob } from '../../../shared/queue/queue-document.ts';
import { SocialMark } from '../../frame/social-marks/social-mark.tsx';
import { onFirstClick } from '../../widgets/double-clicks.ts';
import { Icon } from '../../widgets/icon.tsx';

/** What the cards and rows of jobs have in common. */

interface JobNameProps {
  job: Pick<QueueJob, 'title'>;
  streamer: Streamer | null;
  /** What stands behind the streamer's name. */
  about: string | null;
  /** A mark before it. */
  mark?: ReactNode;
  /** The whole of what the row has to cut short. */
  tip?: string | undefined;
  onOpen: () => void;
}

/** A job's title and, under it, what it is. The title's button covers its whole row, which opens the details. */
export const JobName = ({ job, streamer, about, mark, tip, onOpen }: JobNameProps) => (
  <span className="sv-job-name">
    <button type="button" title={tip} aria-haspopup="dialog" onClick={onOpen}>
      <b>{job.title}</b>
    </button>
    <span className="sv-note">
      {mark}
      {[streamer?.name, about].filter(Boolean).join(' · ')}
    </span>
  </span>
);

/** Where the files go: the first place, and how many more there are. */
export const DestinationTag = ({ labels: [first, ...others] }: { labels: readonly string[] }) => (
  <span className="sv-tag sv-destination">
    <span>{first}</span>
    {others.length > 0 && ` +${others.length}`}
  </span>
);

export const Platforms = ({ platforms }: { platforms: readonly SocialPlatform[] }) => (
  <span className="sv-job-platforms">
    {platforms.map((platform) => (
      <SocialMark key={platform} platform={platform} />
    ))}
  </span>
);

interface RowButtonProps {
  icon: string;
  label: string;
  /** Shorter than the label, where the row says what it is about. */
  tip?: string;
  isDanger?: boolean;
  onClick: () => void;
}

export const RowButton = ({ icon, label, tip = label, isDanger, onClick }: RowButtonProps) => (
  <button
    type="button"
    className={`btn sv-quiet sv-icon sv-small${isDanger ? ' sv-danger' : ''}`}
    aria-label={label}
    title={tip}
    onClick={onFirstClick(onClick)}
  >
    <Icon name={icon} />
  </button>
);
