import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { useEditor, useEditorState } from '../controller/editor-context.ts';
import { makeCaptions } from './make-captions.ts';
import { makeCaptionsMessages } from './make-captions-messages.ts';

/** Asks before new captions take the place of typed and corrected ones. */
export function ReplaceCaptionsDialog() {
  const t = useT();
  const editor = useEditor();
  const asked = useEditorState(({ replacingCaptions }) => replacingCaptions);
  if (!asked) return null;
  const close = () => editor.set({ replacingCaptions: null });
  const { replaceCaptionsDetail, generateReplacesDetail, resetCaptions, generateInstead } = makeCaptionsMessages;
  return (
    <Modal
      title={t(makeCaptionsMessages.replaceCaptions)}
      onClose={close}
      footer={
        <>
          <button type="button" className="btn" onClick={close}>
            {t(commonMessages.cancel)}
          </button>
          <button
            type="button"
            className="btn sv-main"
            data-autofocus
            onClick={() => {
              close();
              void makeCaptions(editor, asked.request);
            }}
          >
            {t(asked.isReset ? resetCaptions : generateInstead)}
          </button>
        </>
      }
    >
      {t(asked.isReset ? replaceCaptionsDetail : generateReplacesDetail)}
    </Modal>
  );
}
