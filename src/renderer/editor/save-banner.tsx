import { explainFailure } from '../../shared/words/failure.ts';
import { commonMessages } from '../words/common-messages.ts';
import { GetHelp } from '../words/get-help.tsx';
import { useT } from '../words/use-t.ts';
import { useEditor, useEditorState } from './controller/editor-context.ts';
import { missingMediaMessages } from './missing-media-messages.ts';
import { editorMessages } from './words/editor-messages.ts';

/** Tells that the newest changes are not on disk, for as long as that is so. */
export function SaveBanner() {
  const t = useT();
  const { saveNow } = useEditor();
  const failure = useEditorState(({ saveFailure }) => saveFailure);
  if (failure === null) return null;
  return (
    <div role="alert" className="sv-save-banner">
      <span>
        {explainFailure(t, t(editorMessages.changesNotSaved), failure)} {t(missingMediaMessages.keepsTrying)}
      </span>
      <button type="button" className="btn sv-small" onClick={saveNow}>
        {t(commonMessages.tryAgain)}
      </button>
      <GetHelp />
    </div>
  );
}
