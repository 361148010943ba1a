import './next-clip.css';
import { nextClips } from '../../../../shared/clips/clip-order.ts';
import { useClipsOnTheirWay } from '../../../frame/alert-store.ts';
import { useClips } from '../../../stores/clips-mirror.ts';
import { useQueueJobs } from '../../../stores/queue-mirror.ts';
import { useSettings } from '../../../stores/settings-store.ts';
import { onFirstClick } from '../../../widgets/double-clicks.ts';
import { Icon } from '../../../widgets/icon.tsx';
import { useT } from '../../../words/use-t.ts';
import { useEditor, useEditorState } from '../../controller/editor-context.ts';
import { goToClip } from '../../files/go-to-clip.ts';
import { nextClipMessages } from './next-clip-messages.ts';

/** Leads on to the next captured clip that waits for editing; nothing while there is none. */
export function NextClip() {
  const t = useT();
  const editor = useEditor();
  const [settings, updateSettings] = useSettings();
  const projectId = useEditorState(({ base, design }) => (design ? undefined : base?.present.id));
  const clips = useClips();
  const queue = useQueueJobs();
  const onTheirWay = useClipsOnTheirWay();
  const next = clips && projectId ? nextClips(clips, queue, projectId, onTheirWay) : [];
  if (next.length === 0) return null;

  const goesOn = settings?.nextClipAfterRender ?? false;
  return (
    <fieldset className="sv-next-clip" aria-label={t(nextClipMessages.nextClip)}>
      <button type="button" className="btn sv-small sv-quiet" onClick={onFirstClick(() => goToClip(editor, next))}>
        {t(nextClipMessages.nextClip)}
        <Icon name="i-chevron" />
      </button>
      <span title={t(nextClipMessages.nextAfterRender)}>{t(nextClipMessages.autoNext)}</span>
      <button
        type="button"
        role="switch"
        aria-checked={goesOn}
        aria-label={t(nextClipMessages.nextAfterRender)}
        title={t(nextClipMessages.nextAfterRender)}
        className="toggle"
        onClick={() => updateSettings({ nextClipAfterRender: !goesOn })}
      />
    </fieldset>
  );
}
