import './name-pattern-field.css';
import { useRef } from 'react';
import { fillNamePattern } from '../../shared/accounts/group-files.ts';
import { projectMessages } from '../../shared/project/project-messages.ts';
import { outputFileName } from '../../shared/queue/output-name.ts';
import { useT } from '../words/use-t.ts';

const WORDS = ['{clip}', '{streamer}', '{group}', '{n}'];

interface NamePatternFieldProps {
  id: string;
  value: string;
  onChange: (pattern: string) => void;
  /** What the example under the field is made of. */
  sample: { streamer: string; group: string };
}

/** How the files of a group are named, with the words that stand for something and an example. */
export function NamePatternField({ id, value, onChange, sample }: NamePatternFieldProps) {
  const t = useT();
  const field = useRef<HTMLInputElement>(null);
  const insert = (word: string) => {
    const input = field.current;
    if (!input) return;
    input.focus();
    const { selectionStart, selectionEnd } = input;
    input.setRangeText(word, selectionStart ?? value.length, selectionEnd ?? value.length, 'end');
    onChange(input.value);
  };
  const name = fillNamePattern(value, { clip: t(projectMessages.untitled), n: 1, ...sample });
  return (
    <div className="sv-name-pattern">
      <input
        ref={field}
        id={id}
        className="sv-field"
        spellCheck={false}
        maxLength={200}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      <div>
        <output htmlFor={id} className="sv-note">
          {outputFileName(name)}
        </output>
        {WORDS.map((word) => (
          <button key={word} type="button" className="sv-chip" onClick={() => insert(word)}>
            {word}
          </button>
        ))}
      </div>
    </div>
  );
}
