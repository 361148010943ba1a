import { useState } from 'react';
import { commonMessages } from '../../../words/common-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { type CaptionHandle, isBeingWritten } from './caption-handle.ts';
import { noCaptionText } from './caption-notes.ts';
import { CopyButton } from './copy-button.tsx';
import { TakeButton } from './take-button.tsx';
import { WordsCard } from './words-card.tsx';
import { WritingLines } from './writing-lines.tsx';

/** The caption that goes with a clip of the open highlight. */
export function CaptionCard({ caption }: { caption: CaptionHandle }) {
  const t = useT();
  const { text, status, isEdited, onEdit, onAgain, onCopied } = caption;
  const [isTyping, setIsTyping] = useState(false);
  if (isBeingWritten(caption) && !isTyping) return <WritingLines lines={2} onPress={() => setIsTyping(true)} />;
  return (
    <WordsCard
      text={text}
      none={noCaptionText(caption)}
      busy={caption.isRewriting}
      typing={isTyping}
      onChange={onEdit}
      onDone={() => setIsTyping(false)}
    >
      {!isEdited && status === 'failed' && (
        <button type="button" className="btn sv-quiet sv-small" onClick={onAgain}>
          {t(commonMessages.tryAgain)}
        </button>
      )}
      <TakeButton caption={caption} />
      {text.trim() && <CopyButton text={text} onCopied={onCopied} />}
    </WordsCard>
  );
}
