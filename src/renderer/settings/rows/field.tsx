import './rows.css';
import type { ReactNode } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { useOtherNames, useSearchHit } from '../search/settings-search.ts';
import { hitClass } from './hit-class.ts';

interface FieldProps {
  /** Its texts, as far as the search looks at them. */
  find: readonly string[];
  also?: Message;
  /** It changes nothing as the other settings stand. */
  off?: boolean;
  children: ReactNode;
}

/** A setting that takes the room of the whole row. */
export function Field({ find, also, off, children }: FieldProps) {
  const hit = useSearchHit(...find, useOtherNames(also));
  return (
    hit && <div className={hitClass(off ? 'sv-setting sv-wide sv-off' : 'sv-setting sv-wide', hit)}>{children}</div>
  );
}
