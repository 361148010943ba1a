import './moments-list.css';
import { type CSSProperties, useEffect, useRef } from 'react';
import type { VodPreviews } from '../../../../shared/vods/vod-info.ts';
import type { Message } from '../../../../shared/words/message.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { captureText } from '../../clipping/capture-text.ts';
import { PreviewImage } from '../pictures/preview-image.tsx';
import { previewAt } from '../pictures/previews.ts';
import { vodMessages } from '../vod-messages.ts';
import { MomentTitle } from './moment-title.tsx';
import { momentsMessages } from './moments-messages.ts';
import { useLinkProgress } from './use-link-progress.ts';
import { type MomentStatus, momentStatus, type SaveBatch, type VodMoment } from './vod-moment.ts';

const PICTURE_WIDTH = 64;

const STATUS_TEXTS: Record<MomentStatus, Message | null> = {
  marked: null,
  next: momentsMessages.momentNext,
  getting: momentsMessages.momentDownloading,
  saved: momentsMessages.momentInQueue,
};

interface MomentsListProps {
  moments: readonly VodMoment[];
  previews: VodPreviews | null;
  batch: SaveBatch | null;
  selected: number | null;
  titleOf: (moment: VodMoment) => string;
  onSelect: (id: number) => void;
  onTitle: (moment: VodMoment, title: string) => void;
  onGo: (moment: VodMoment) => void;
  onRemove: (id: number) => void;
}

/** What the user has marked in the VOD, and what is a clip already. */
export function MomentsList({ moments, selected, ...rest }: MomentsListProps) {
  const t = useT();
  return (
    <ul className="sv-moments" aria-label={t(vodMessages.yourClips)}>
      {moments.map((moment) => (
        <Moment key={moment.id} moment={moment} isSelected={moment.id === selected} {...rest} />
      ))}
    </ul>
  );
}

interface MomentProps extends Omit<MomentsListProps, 'moments' | 'selected'> {
  moment: VodMoment;
  isSelected: boolean;
}

function Moment({ moment, isSelected, previews, batch, titleOf, onSelect, onTitle, onGo, onRemove }: MomentProps) {
  const t = useT();
  const row = useRef<HTMLLIElement>(null);
  const status = momentStatus(moment, batch);
  const statusText = STATUS_TEXTS[status];
  const title = titleOf(moment);
  const length = captureText(moment.end - moment.start, t);
  useEffect(() => {
    if (isSelected) row.current?.scrollIntoView({ block: 'nearest' });
  }, [isSelected]);
  return (
    <li ref={row} className="sv-row" data-on={isSelected ? '' : undefined}>
      <button
        type="button"
        className="sv-moment-picture"
        title={t(momentsMessages.goThere)}
        aria-label={title || length}
        onClick={() => {
          onSelect(moment.id);
          onGo(moment);
        }}
      >
        <PreviewImage
          picture={moment.frame ? { kind: 'frame', url: moment.frame } : previewAt(previews, moment.end)}
          width={PICTURE_WIDTH}
        />
        {status === 'saved' && <Icon name="i-check" />}
        {status === 'getting' && <Progress moment={moment.id} />}
      </button>
      <span className="sv-moment-words">
        <MomentTitle title={title} onFocus={() => onSelect(moment.id)} onTitle={(text) => onTitle(moment, text)} />
        <span className="sv-note">
          {length}
          {statusText && ` · ${t(statusText)}`}
        </span>
      </span>
      {status === 'marked' && (
        <button
          type="button"
          className="btn sv-quiet sv-icon sv-small"
          title={t(momentsMessages.removeMark)}
          aria-label={t(momentsMessages.removeMark)}
          onClick={() => onRemove(moment.id)}
        >
          <Icon name="i-trash" />
        </button>
      )}
    </li>
  );
}

const Progress = ({ moment }: { moment: number }) => (
  <span className="sv-bar" style={{ '--done': `${useLinkProgress(moment)}%` } as CSSProperties} />
);
