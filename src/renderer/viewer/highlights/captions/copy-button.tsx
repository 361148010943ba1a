/*
 * Copies a caption and shows a check instead of the copy icon for a moment. A successful copy sets
 * the time that the icon and the name go by, and an effect clears it.
 */
import { useEffect, useState } from 'react';
import { Icon } from '../../../widgets/icon.tsx';
import { shortcutMessages } from '../../../words/shortcut-messages.ts';
import { useT } from '../../../words/use-t.ts';
import { highlightMessages } from '../highlight-messages.ts';

const COPIED_MS = 1500;

interface CopyButtonProps {
  text: string;
  onCopied?: (() => void) | undefined;
}

export function CopyButton({ text, onCopied }: CopyButtonProps) {
  const t = useT();
  // A time and not a flag, so that a second copy restarts the timer: copies at 0 and 1000 ms keep
  // the check until 2500 ms.
  const [copiedAt, setCopiedAt] = useState<number | null>(null);
  useEffect(() => {
    if (copiedAt === null) return;
    const timer = setTimeout(() => setCopiedAt(null), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copiedAt]);
  const copy = async () => {
    try {
      await strovia.copyText(text.trim());
      // Reached only when the copy has gone through; a failure leaves the icon as it is and
      // onCopied uncalled.
      setCopiedAt(Date.now());
      onCopied?.();
    } catch (error) {
      console.warn("[highlights] the caption couldn't be copied", error);
    }
  };
  const name = t(copiedAt === null ? shortcutMessages.copy : highlightMessages.copied);
  return (
    <button type="button" className="btn sv-quiet sv-icon sv-small" title={name} aria-label={name} onClick={copy}>
      <Icon name={copiedAt === null ? 'i-copy' : 'i-check'} />
    </button>
  );
}
