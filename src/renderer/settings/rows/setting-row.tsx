import './rows.css';
import type { ReactNode } from 'react';
import type { Message } from '../../../shared/words/message.ts';
import { useOtherNames, useSearchHit } from '../search/settings-search.ts';
import { hitClass } from './hit-class.ts';

interface SettingRowProps {
  label: string;
  detail?: ReactNode;
  /** What the search knows it by, besides its own words. */
  also?: Message;
  /** What the row is searched by, when that is more than its label and detail. */
  find?: readonly string[];
  children?: ReactNode;
}

/** A setting's name and explanation, with its controls at the end of the line. */
export function SettingRow({ label, detail, also, find = [], children }: SettingRowProps) {
  const hit = useSearchHit(label, typeof detail === 'string' ? detail : '', ...find, useOtherNames(also));
  if (!hit) return null;
  return (
    <div className={hitClass('sv-setting', hit)}>
      <div>
        <b>{label}</b>
        {detail && <div className="sv-note">{detail}</div>}
      </div>
      {children}
    </div>
  );
}
