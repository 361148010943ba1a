import { useRef, useState } from 'react';

interface RenameFieldProps {
  /** Its name for assistive technology. */
  label: string;
  name: string;
  maxLength: number;
  /** With the new name, or null for one that was given up; by a key, or by leaving the field. */
  onDone: (name: string | null, byKey: boolean) => void;
}

/** Whether a name is being written anew, and whether what shows it takes the keyboard back from its field. */
export function useRenaming() {
  const [state, setState] = useState<'not' | 'now' | 'done by key'>('not');
  return {
    isRenaming: state === 'now',
    takesKeyboard: state === 'done by key',
    rename: () => setState('now'),
    endRenaming: (byKey: boolean) => setState(byKey ? 'done by key' : 'not'),
  };
}

/** Takes the place of a name while it is written anew. */
export function RenameField({ label, name, maxLength, onDone }: RenameFieldProps) {
  const [typed, setTyped] = useState(name);
  const isDone = useRef(false);
  // The field leaves the page with the keyboard in it, which counts as leaving the field once more.
  const finish = (text: string | null, byKey: boolean) => {
    if (isDone.current) return;
    isDone.current = true;
    onDone(text?.trim() ?? null, byKey);
  };
  return (
    <input
      className="sv-field"
      aria-label={label}
      maxLength={maxLength}
      spellCheck={false}
      // biome-ignore lint/a11y/noAutofocus: it opens to be typed in
      autoFocus
      value={typed}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => setTyped(target.value)}
      onBlur={() => finish(typed, false)}
      onKeyDown={(event) => {
        // These keys end a word that is still being put together, too.
        if (event.nativeEvent.isComposing || !['Enter', 'Escape'].includes(event.key)) return;
        // Else Enter would also press what gets the keyboard next.
        event.preventDefault();
        finish(event.key === 'Enter' ? typed : null, true);
      }}
    />
  );
}
