import { useState } from 'react';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { shortcutRowMessages } from './shortcut-row-messages.ts';

/** Gives every action its own keys again, once that is wanted for sure. */
export function ResetKeys({ onReset }: { onReset: () => void }) {
  const t = useT();
  const [isAsking, setIsAsking] = useState(false);
  if (!isAsking) {
    return (
      <p className="sv-note sv-reset-keys">
        <button type="button" className="btn" onClick={() => setIsAsking(true)}>
          {t(shortcutRowMessages.resetAll)}
        </button>
      </p>
    );
  }
  return (
    <p className="sv-note sv-reset-keys" role="alert">
      {t(shortcutRowMessages.resetAllAsk)}
      <button type="button" className="btn sv-danger" onClick={onReset}>
        {t(shortcutRowMessages.reset)}
      </button>
      <button type="button" className="btn" onClick={() => setIsAsking(false)}>
        {t(commonMessages.cancel)}
      </button>
    </p>
  );
}
