import { useRef, useState } from 'react';
import { useT } from '../../words/use-t.ts';
import { templatePanelMessages } from './template-panel-messages.ts';

export const TEMPLATE_NAME_MAX = 60;

interface TemplateNameFieldProps {
  name: string;
  /** With the new name, or null for one that was given up. */
  onDone: (name: string | null, byKey: boolean) => void;
}

/** Takes the place of a name while it is written anew. */
export function TemplateNameField({ name, onDone }: TemplateNameFieldProps) {
  const t = useT();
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
      aria-label={t(templatePanelMessages.templateName)}
      maxLength={TEMPLATE_NAME_MAX}
      spellCheck={false}
      // biome-ignore lint/a11y/noAutofocus: it opens to be typed in
      autoFocus
      value={typed}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => setTyped(target.value)}
      onBlur={() => finish(typed, false)}
      onKeyDown={({ key }) => {
        if (key === 'Enter') finish(typed, true);
        if (key === 'Escape') finish(null, true);
      }}
    />
  );
}
