import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { type CaptionHandle, isBeingWritten } from './caption-handle.ts';
import { CopyButton } from './copy-button.tsx';
import { TakeButton } from './take-button.tsx';

/** What can be done with a caption besides typing. */
export function CaptionTools({ caption }: { caption: CaptionHandle }) {
  const t = useT();
  const { text, status, isEdited, onAgain, onCopied } = caption;
  if (isBeingWritten(caption)) return null;
  return (
    <>
      {!isEdited && status === 'failed' && (
        <button type="button" className="btn sv-quiet sv-small" onClick={onAgain}>
          {t(commonMessages.tryAgain)}
        </button>
      )}
      <TakeButton caption={caption} />
      {text.trim() && <CopyButton text={text} onCopied={onCopied} />}
    </>
  );
}
