import { useEffect, useState } from 'react';
import { Icon } from '../../widgets/icon.tsx';
import { useT } from '../../words/use-t.ts';
import { LinkDialog } from './link-dialog.tsx';
import { linkPanelMessages } from './link-panel-messages.ts';

/** Where a link becomes something to watch or to cut. One that is copied already opens with one press. */
export function LinkPanel() {
  const t = useT();
  const copied = useCopiedLink();
  const [link, setLink] = useState<string | null>(null);
  usePaste((text) => setLink((open) => open ?? text));
  return (
    <>
      <button type="button" className="sv-paste-link" onClick={() => setLink(copied ?? '')}>
        <Icon name="i-link" />
        <span>
          <b>{t(copied ? linkPanelMessages.openCopied : linkPanelMessages.pasteLink)}</b>
          <span className="sv-note" dir={copied ? 'ltr' : undefined}>
            {copied?.replace(/^https?:\/\/(www\.)?/, '') ?? t(linkPanelMessages.whatLinks)}
          </span>
        </span>
      </button>
      {link !== null && <LinkDialog link={link} onClose={() => setLink(null)} />}
    </>
  );
}

/** The link in the clipboard, looked at whenever the user comes to the window. */
function useCopiedLink(): string | null {
  const [copied, setCopied] = useState<string | null>(null);
  useEffect(() => {
    const look = () => strovia.clipboardLink().then(setCopied, () => setCopied(null));
    void look();
    addEventListener('focus', look);
    return () => removeEventListener('focus', look);
  }, []);
  return copied;
}

/** Hears of text that is pasted on the screen itself, and in no field. */
function usePaste(onText: (text: string) => void) {
  useEffect(() => {
    const take = (event: ClipboardEvent) => {
      const { clipboardData, target } = event;
      const text = clipboardData?.getData('text/plain').trim();
      if (!text || (target instanceof Element && target.closest('input, textarea, dialog'))) return;
      // Else it would go into the dialog's field as well, which has the focus by then.
      event.preventDefault();
      onText(text);
    };
    addEventListener('paste', take);
    return () => removeEventListener('paste', take);
  });
}
