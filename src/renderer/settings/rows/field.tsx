import './rows.css';
import type { ReactNode } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { useOtherNames, useSearchHit } from '../search/settings-search.ts';
import { hitClass } from './hit-class.ts';

interface FieldProps {
  /** Its texts, as far as the search looks at them. */
  find: readonly string[];
  also?: Message;
  children: ReactNode;
}

/** A setting that takes the room of the whole row. */
export function Field({ find, also, children }: FieldProps) {
  const hit = useSearchHit(...find, useOtherNames(also));
  return hit && <div className={hitClass('sv-setting sv-wide', hit)}>{children}</div>;
}
