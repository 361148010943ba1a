/*
 * Shows streamers as checkboxes with a search above them. The parent owns the selection: a press
 * hands it a new array of ids, and the ticks change once that comes back as picked. Only the typed
 * text and the initial selection are kept here.
 */
import './streamer-checklist.css';
import { type CSSProperties, useState } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { useInSteps } from '../widgets/in-steps.tsx';
import { SearchField } from '../widgets/search-field.tsx';
import { holds } from '../words/fold.ts';
import { streamMessages } from '../words/stream-messages.ts';
import { useT } from '../words/use-t.ts';
import { StreamerTick } from './streamer-line.tsx';

interface StreamerChecklistProps {
  streamers: readonly Streamer[];
  picked: readonly string[];
  onChange: (picked: string[]) => void;
  /** The search gets the focus as the dialog opens. */
  autoFocus?: boolean | undefined;
}

/** Any number of the user's streamers, with a search over them; those picked at first lead the others. */
export function StreamerChecklist({ streamers, picked, onChange, autoFocus }: StreamerChecklistProps) {
  const t = useT();
  const [typed, setTyped] = useState('');
  // Kept from the first render, so that a line doesn't jump away under the pointer when it is
  // ticked.
  const [first] = useState(picked);
  // Picked at first gives 1 and the others 0: with b picked, a against b is 1 - 0 = 1, so b goes
  // ahead. Equal ones keep the order in which they were passed, as the sort is stable.
  const listed = streamers
    .filter(({ name, channel }) => holds(`${name} ${channel}`, typed))
    .sort((one, other) => Number(first.includes(other.id)) - Number(first.includes(one.id)));
  const { shown, end } = useInSteps(listed, 60);
  return (
    <div className="sv-checklist">
      <SearchField
        label={t(streamMessages.searchStreamers)}
        data-autofocus={autoFocus || undefined}
        value={typed}
        onChange={setTyped}
      />
      <div style={{ '--rows': streamers.length } as CSSProperties}>
        {shown.map((streamer) => {
          // A press adds or drops just this id, so picks that the search hides at the moment stay
          // picked.
          const on = picked.includes(streamer.id);
          return (
            <StreamerTick
              key={streamer.id}
              streamer={streamer}
              checked={on}
              onChange={() => onChange(on ? picked.filter((id) => id !== streamer.id) : [...picked, streamer.id])}
            />
          );
        })}
        {end}
        {listed.length === 0 && <p className="sv-note">{t(streamMessages.noMatch)}</p>}
      </div>
    </div>
  );
}
