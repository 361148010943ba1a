import './clip-row.css';
import type { MouseEvent } from 'react';
import type { Streamer } from '../../../shared/accounts/accounts-document.ts';
import type { ClipStatus } from '../../../shared/clips/clip-order.ts';
import type { ClipRecord } from '../../../shared/clips/clips-document.ts';
import type { Message } from '../../../shared/words/message.ts';
import { StreamerAvatar } from '../../frame/avatars/streamer-avatar.tsx';
import { formatAgo, formatClock } from '../../frame/display-formats.ts';
import { clipFrameSrc } from '../../frame/media-address.ts';
import { useLiveStatus } from '../../stores/live-status-mirror.ts';
import { Icon } from '../../widgets/icon.tsx';
import { RenameField, useRenaming } from '../../widgets/rename-field.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { RowButton } from '../jobs/job-parts.tsx';
import { queueMessages } from '../queue-messages.ts';

const STATUS_NAMES: Readonly<Record<ClipStatus, Message>> = {
  'to-edit': queueMessages.toEdit,
  editing: queueMessages.stillEditing,
  rendering: queueMessages.clipRendering,
  rendered: queueMessages.rendered,
};

const TITLE_MAX = 200;

interface ClipRowProps {
  clip: ClipRecord;
  status: ClipStatus;
  streamer: Streamer | null;
  now: number;
  /** The press that made it also made the one above. */
  isLinked: boolean;
  isPicked: boolean;
  onPick: (isRange: boolean) => void;
  onOpen: () => void;
  onRemove: () => void;
}

const picks = ({ shiftKey, ctrlKey, metaKey }: MouseEvent) => shiftKey || ctrlKey || metaKey;

/** One captured clip, with how far it is on its way to a file. A press anywhere on it opens it in the Editor. */
export function ClipRow({
  clip: { id, note, streamerName, seconds, capturedAt, framed },
  status,
  streamer,
  now,
  isLinked,
  isPicked,
  onPick,
  onOpen,
  onRemove,
}: ClipRowProps) {
  const t = useT();
  const { isRenaming, takesKeyboard, rename, endRenaming } = useRenaming();
  const name = streamer?.name ?? streamerName;
  const time = `${formatClock(seconds)} · ${formatAgo(capturedAt, now, t)}`;
  const keepTitle = (title: string | null, byKey: boolean) => {
    endRenaming(byKey);
    if (title !== null && title !== (note ?? '')) void strovia.setClipNote([id], title);
  };
  return (
    <li className="sv-job sv-captured" data-linked={isLinked || undefined} data-picked={isPicked || undefined}>
      <label className="sv-clip-pick">
        <input
          type="checkbox"
          className="sv-check"
          aria-label={t(queueMessages.selectClipOf, { name })}
          checked={isPicked}
          // A tick is changed by a click, with the keys that were held.
          onChange={({ nativeEvent }) => onPick((nativeEvent as PointerEvent).shiftKey)}
        />
      </label>
      <span className="sv-clip-picture">
        {isLinked && <Icon name="i-link" />}
        {framed ? (
          <img src={clipFrameSrc(id)} alt="" loading="lazy" draggable={false} />
        ) : (
          streamer && <ClipAvatar streamer={streamer} />
        )}
      </span>
      {isRenaming ? (
        <RenameField
          label={t(queueMessages.clipTitleOf, { name })}
          name={note ?? ''}
          maxLength={TITLE_MAX}
          onDone={keepTitle}
        />
      ) : (
        <span className="sv-job-name">
          <button
            type="button"
            aria-label={t(queueMessages.editClipOf, { name })}
            // biome-ignore lint/a11y/noAutofocus: the title's field had the keyboard, and this takes its place
            autoFocus={takesKeyboard}
            // Neither selects text nor moves the focus.
            onMouseDown={(event) => picks(event) && event.preventDefault()}
            onClick={(event) => (picks(event) ? onPick(event.shiftKey) : onOpen())}
          >
            <b dir="auto">{note ?? name}</b>
          </button>
          <span className="sv-note">{note ? `${name} · ${time}` : time}</span>
        </span>
      )}
      <span className="sv-tag sv-clip-status" data-status={status}>
        {t(STATUS_NAMES[status])}
      </span>
      <RowButton
        icon="i-edit"
        label={t(note ? queueMessages.editTitleOf : queueMessages.addTitleOf, { name })}
        tip={t(note ? queueMessages.editTitle : queueMessages.addTitle)}
        onClick={rename}
      />
      <RowButton
        icon="i-trash"
        label={t(queueMessages.removeClipOf, { name })}
        tip={t(commonMessages.remove)}
        isDanger
        onClick={onRemove}
      />
    </li>
  );
}

function ClipAvatar({ streamer }: { streamer: Streamer }) {
  const live = useLiveStatus();
  return <StreamerAvatar streamer={streamer} photo={live?.[streamer.id]?.avatarUrl} />;
}
