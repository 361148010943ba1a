/*
 * Shows one clip's caption either as waiting lines or as a card of words with its tools. Pressing
 * the lines opens the card as a text box, and the end of typing closes that again.
 */
import { useState } from 'react';
import { type CaptionHandle, isBeingWritten } from './caption-handle.ts';
import { noCaptionText } from './caption-notes.ts';
import { CaptionTools } from './caption-tools.tsx';
import { WordsCard } from './words-card.tsx';
import { WritingLines } from './writing-lines.tsx';

/** The caption that goes with a clip of the open highlight. */
export function CaptionCard({ caption }: { caption: CaptionHandle }) {
  const [isTyping, setIsTyping] = useState(false);
  // Leaving the text box without an edit brings the lines back while the caption is still being
  // written.
  if (isBeingWritten(caption) && !isTyping) return <WritingLines lines={2} onPress={() => setIsTyping(true)} />;
  return (
    <WordsCard
      text={caption.text}
      none={noCaptionText(caption)}
      busy={caption.isRewriting}
      typing={isTyping}
      onChange={caption.onEdit}
      onDone={() => setIsTyping(false)}
      onCopied={caption.onCopied}
    >
      <CaptionTools caption={caption} />
    </WordsCard>
  );
}
