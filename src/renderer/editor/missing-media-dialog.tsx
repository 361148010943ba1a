import './missing-media-dialog.css';
import { useState } from 'react';
import type { Media } from '../../shared/project/media.ts';
import { formatTime } from '../frame/display-formats.ts';
import { useToolsWhy } from '../frame/tools-wait.ts';
import { Icon } from '../widgets/icon.tsx';
import { Modal } from '../widgets/modal.tsx';
import { commonMessages } from '../words/common-messages.ts';
import { GetHelp } from '../words/get-help.tsx';
import { useT } from '../words/use-t.ts';
import { useEditor, useEditorState } from './controller/editor-context.ts';
import type { MissingMedia } from './controller/missing-media.ts';
import { MEDIA_ICONS } from './files/media-icons.ts';
import { missingMediaMessages } from './missing-media-messages.ts';
import { editorMessages } from './words/editor-messages.ts';

/** Lists the files that are gone and lets the user find them, until none is missing or it is sent away. */
export function MissingMediaDialog() {
  const t = useT();
  const { set } = useEditor();
  const reason = useEditorState(({ missingShown }) => missingShown);
  const missing = useEditorState((state) => state.missing);
  const media = useEditorState(({ base }) => base?.present.media);
  const listed = media?.filter(({ id }) => missing.includes(id)) ?? [];
  const [finding, setFinding] = useState<string | null>(null);
  if (reason === null || listed.length === 0) return null;

  const close = () => set({ missingShown: null });
  const count = listed.length;
  return (
    <Modal
      title={t(commonMessages.filesMissing, { count })}
      subtitle={t(reason === 'render' ? commonMessages.findToRender : missingMediaMessages.missingWhy, {
        count,
      })}
      onClose={close}
      footer={
        <button type="button" className="btn" onClick={close}>
          {t(missingMediaMessages.notNow)}
        </button>
      }
    >
      <ul className="sv-missing-files">
        {listed.map((item) => (
          <MissingFile key={item.id} media={item} finding={finding} onFinding={setFinding} />
        ))}
      </ul>
    </Modal>
  );
}

interface MissingFileProps {
  media: Media;
  /** The file that is being looked for; only one is at a time. */
  finding: string | null;
  onFinding: (id: string | null) => void;
}

function MissingFile({ media, finding, onFinding }: MissingFileProps) {
  const t = useT();
  const { findMissing } = useEditor();
  const [outcome, setOutcome] = useState<Awaited<ReturnType<MissingMedia['findMissing']>>>(null);
  const isBusy = finding === media.id;
  const why = useToolsWhy(t, isBusy, ['ffmpeg']);

  async function find() {
    onFinding(media.id);
    const status = await findMissing(media.id);
    onFinding(null);
    setOutcome(status);
  }

  const problem =
    outcome === 'different'
      ? t(editorMessages.differentFile)
      : outcome === 'unreadable'
        ? t(commonMessages.videoUnreadable)
        : null;
  const about = media.kind === 'image' ? t(editorMessages.image) : formatTime(media.duration);
  return (
    <li aria-busy={isBusy}>
      <Icon name={MEDIA_ICONS[media.kind]} />
      <div>
        <b title={media.path}>{media.name}</b>
        <span className={problem && !why ? 'sv-problem' : 'sv-note'}>
          {why?.text ?? problem ?? about} {why?.stopped && <GetHelp />}
        </span>
      </div>
      <button
        type="button"
        className="btn sv-small"
        aria-label={t(editorMessages.findNamed, { name: media.name })}
        disabled={finding !== null}
        data-autofocus
        onClick={find}
      >
        {t(editorMessages.find)}
      </button>
    </li>
  );
}
