import './streamer-chips.css';
import { useState } from 'react';
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import { StreamerAvatar } from '../frame/avatars/streamer-avatar.tsx';

interface StreamerChipsProps {
  label: string;
  streamers: readonly Streamer[];
  picked: readonly string[];
  onChange: (picked: string[]) => void;
  /** The first one gets the focus as the dialog opens. */
  autoFocus?: boolean | undefined;
}

/** Any number of the user's streamers, each picked and dropped with one press; those picked at first lead the others. */
export function StreamerChips({ label, streamers, picked, onChange, autoFocus }: StreamerChipsProps) {
  const [first] = useState(picked);
  const ordered = streamers.toSorted((one, other) => Number(first.includes(other.id)) - Number(first.includes(one.id)));
  return (
    <fieldset className="sv-streamer-chips" aria-label={label}>
      {ordered.map((streamer, place) => {
        const on = picked.includes(streamer.id);
        return (
          <button
            key={streamer.id}
            type="button"
            aria-pressed={on}
            className={on ? 'sv-chip on' : 'sv-chip'}
            data-autofocus={(autoFocus && place === 0) || undefined}
            onClick={() => onChange(on ? picked.filter((id) => id !== streamer.id) : [...picked, streamer.id])}
          >
            <StreamerAvatar streamer={streamer} />
            <span>{streamer.name}</span>
          </button>
        );
      })}
    </fieldset>
  );
}
