import { useState } from 'react';
import { whenSeen } from '../../widgets/when-seen.ts';
import { loadPreview, previewFamily } from './font-previews.ts';

interface FontCardProps {
  family: string;
  /** What stands under its name. */
  state: string;
  isOff: boolean;
  onPick: (family: string) => void;
}

/** A family by its name, in its own letters once those are there. */
export function FontCard({ family, state, isOff, onPick }: FontCardProps) {
  const [isReady, setReady] = useState(false);
  const [askOnceSeen] = useState(() => whenSeen(() => void loadPreview(family).then(setReady)));
  return (
    <button ref={askOnceSeen} type="button" aria-label={family} disabled={isOff} onClick={() => onPick(family)}>
      <b style={isReady ? { fontFamily: `"${previewFamily(family)}", Inter, sans-serif` } : undefined}>{family}</b>
      <small>{state}</small>
    </button>
  );
}
