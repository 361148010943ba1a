import { explainFailure } from '../../shared/words/failure.ts';
import { commonMessages } from '../words/common-messages.ts';
import { GetHelp } from '../words/get-help.tsx';
import { useT } from '../words/use-t.ts';
import { useEditor, useEditorState } from './controller/editor-context.ts';
import { missingMediaMessages } from './missing-media-messages.ts';
import { editorMessages } from './words/editor-messages.ts';

/** Tells for as long as it is so that the project can't be read from the disk, or that its newest changes aren't on it. */
export function FileBanner() {
  const t = useT();
  const { saveNow } = useEditor();
  const openAgain = useEditorState((state) => state.openAgain);
  const failure = useEditorState(({ saveFailure }) => saveFailure);
  if (openAgain === null && failure === null) return null;
  const text = openAgain
    ? t(commonMessages.clipNotOpened)
    : `${explainFailure(t, t(editorMessages.changesNotSaved), failure)} ${t(missingMediaMessages.keepsTrying)}`;
  return (
    <div role="alert" className="sv-file-banner">
      <span>{text}</span>
      <button type="button" className="btn sv-small" onClick={openAgain ?? saveNow}>
        {t(commonMessages.tryAgain)}
      </button>
      <GetHelp />
    </div>
  );
}
