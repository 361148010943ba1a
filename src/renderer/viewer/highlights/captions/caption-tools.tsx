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
      {/* It comes with the pointer in a list, where the other one is to stay. */}
      {text.trim() && <CopyButton text={text} onCopied={onCopied} />}
      <TakeButton caption={caption} />
    </>
  );
}
