/*
 * Shows a clip's title in an editable card and keeps the typed text as a draft, handed on trimmed
 * only when editing is done.
 */
import { useState } from 'react';
import { viewerMessages } from '../../viewer-messages.ts';
import { CopyButton } from '../captions/copy-button.tsx';
import { WordsCard } from '../captions/words-card.tsx';

interface ClipTitleProps {
  title: string;
  onTitle: (title: string) => void;
}

/** The title of the clip that a highlight has become. */
export function ClipTitle({ title, onTitle }: ClipTitleProps) {
  // Null means that nothing was typed, so `done` reports nothing; an emptied field is '' and is
  // reported.
  const [typed, setTyped] = useState<string | null>(null);
  const done = () => {
    if (typed !== null) onTitle(typed.trim());
    setTyped(null);
  };
  return (
    <WordsCard text={typed ?? title} none={viewerMessages.clipNote} onChange={setTyped} onDone={done}>
      {title && <CopyButton text={title} />}
    </WordsCard>
  );
}
