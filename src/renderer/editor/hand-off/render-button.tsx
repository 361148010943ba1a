import { useEffect } from 'react';
import { useKeyHints } from '../../frame/keymap.ts';
import { useAccounts } from '../../stores/accounts-mirror.ts';
import { onFirstClick } from '../../widgets/double-clicks.ts';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';
import { handOffMessages } from './hand-off-messages.ts';
import { startRender } from './start-render.ts';

/** The Editor's way out: makes a video of what is on the main track. */
export function RenderButton() {
  const t = useT();
  const editor = useEditor();
  const hint = useKeyHints();
  const accounts = useAccounts();
  const isEmpty = useEditorState(({ project }) => !project?.video.length);
  const isDesigning = useEditorState(({ design }) => design !== null);
  const isDue = useEditorState(({ renderWanted, project }) => renderWanted && project !== null) && accounts !== null;
  useEffect(() => {
    if (!isDue) return;
    editor.set({ renderWanted: false });
    startRender(editor);
  }, [editor, isDue]);
  if (isDesigning) return null;
  return (
    <button
      type="button"
      className="btn sv-main"
      title={hint('render')}
      disabled={isEmpty || !accounts}
      onClick={onFirstClick(() => startRender(editor))}
    >
      <Icon name="i-export" />
      {t(handOffMessages.render)}
    </button>
  );
}
