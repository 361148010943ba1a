import { useRef, useState } from 'react';
import { useT } from '../../words/use-t.ts';
import { queueMessages } from '../queue-messages.ts';

const TITLE_MAX = 200;

interface ClipTitleFieldProps {
  title: string;
  /** Whose clip it is. */
  name: string;
  /** With the new title, or null for one that was given up. */
  onDone: (title: string | null) => void;
}

/** Takes the place of a clip's title while it is written. */
export function ClipTitleField({ title, name, onDone }: ClipTitleFieldProps) {
  const t = useT();
  const [typed, setTyped] = useState(title);
  const isDone = useRef(false);
  // The field leaves the page with the keyboard in it, which counts as leaving the field once more.
  const finish = (text: string | null) => {
    if (isDone.current) return;
    isDone.current = true;
    onDone(text);
  };
  return (
    <input
      className="sv-field"
      aria-label={t(queueMessages.clipTitleOf, { name })}
      maxLength={TITLE_MAX}
      // biome-ignore lint/a11y/noAutofocus: it opens to be typed in
      autoFocus
      value={typed}
      onChange={({ target }) => setTyped(target.value)}
      onBlur={() => finish(typed)}
      onKeyDown={({ key }) => {
        if (key === 'Enter') finish(typed);
        if (key === 'Escape') finish(null);
      }}
    />
  );
}
