import './streamer-checklist.css';
import { useState } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { SearchField } from '../widgets/search-field.tsx';
import { whenSeen } from '../widgets/when-seen.ts';
import { useT } from '../words/use-t.ts';
import { viewerMessages } from '../words/viewer-messages.ts';
import { StreamerTick } from './streamer-line.tsx';

/** As many more are drawn each time the end of the list comes into view. */
const DRAWN = 60;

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
  const [first] = useState(picked);
  const [drawn, setDrawn] = useState(DRAWN);
  const wanted = typed.trim().toLowerCase();
  const listed = streamers
    .filter(({ name, channel }) => `${name} ${channel}`.toLowerCase().includes(wanted))
    .sort((one, other) => Number(first.includes(other.id)) - Number(first.includes(one.id)));
  return (
    <div className="sv-checklist">
      <SearchField
        label={t(viewerMessages.searchStreamers)}
        data-autofocus={autoFocus || undefined}
        value={typed}
        onChange={setTyped}
      />
      <div>
        {listed.slice(0, drawn).map((streamer) => {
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
        {listed.length > drawn && <span key={drawn} ref={whenSeen(() => setDrawn(drawn + DRAWN))} />}
        {listed.length === 0 && <p className="sv-note">{t(viewerMessages.noMatch)}</p>}
      </div>
    </div>
  );
}
