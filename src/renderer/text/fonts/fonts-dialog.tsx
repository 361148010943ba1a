/*
 * Lets the user add font families, either by picking one from a searchable catalogue or by
 * choosing files. Both ways call the strovia bridge, hand the fonts that it answers to the shared
 * store, and report problems in one status line below the tabs. A picked family is also written in
 * through onPick, after which the dialog closes; added files leave it open. The search text and
 * the family being added are kept here and passed down to the catalogue's tab.
 */
import './fonts-dialog.css';
import { useEffect, useRef, useState } from 'react';
import { familyNamed } from '../../../shared/fonts/user-font.ts';
import { explainFailure, failureReason } from '../../../shared/words/failure.ts';
import type { Message } from '../../../shared/words/message.ts';
import { Icon } from '../../widgets/icon.tsx';
import { Modal } from '../../widgets/modal.tsx';
import { commonMessages } from '../../words/common-messages.ts';
import { GetHelp } from '../../words/get-help.tsx';
import { useT } from '../../words/use-t.ts';
import { fontMessages } from './font-messages.ts';
import { GoogleFontsTab } from './google-fonts-tab.tsx';
import { showUserFonts } from './user-fonts.ts';

interface FontsDialogProps {
  /** What was typed before the dialog opened. */
  firstQuery: string;
  /** Writes in a family; the dialog closes then. */
  onPick: (family: string) => void;
  onClose: () => void;
}

/** Adds fonts, from Google Fonts or from files. */
export function FontsDialog({ firstQuery, onPick, onClose }: FontsDialogProps) {
  const t = useT();
  const [tab, setTab] = useState<'google' | 'files'>('google');
  const [query, setQuery] = useState(firstQuery);
  const [adding, setAdding] = useState<string | null>(null);
  const [status, setStatus] = useState<{ text: string; isBad: boolean } | null>(null);
  // A ref and not state, because pick reads it after an await, when values captured by its render
  // would be out of date. Setting it inside the effect turns it on again if React runs the effect
  // a second time.
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const refuse = (text: string) => setStatus({ text, isBad: true });
  const explain = (message: Message, error: unknown) => refuse(explainFailure(t, t(message), failureReason(error)));

  const use = (family: string) => {
    onPick(family);
    onClose();
  };
  // A refusal comes back as an answer with its own message, while a thrown error is put into words
  // by explain.
  async function pick(family: string) {
    setAdding(family);
    setStatus(null);
    try {
      const answer = await strovia.addGoogleFont(family);
      if (answer.ok) {
        // The store takes the new fonts even when the dialog is closed by now, since the family
        // has been added either way.
        showUserFonts(answer.fonts);
        // Whoever closed the dialog meanwhile may have selected something else.
        if (isOpen.current) use(familyNamed(answer.fonts.fonts, family)?.family ?? family);
      } else refuse(answer.message);
    } catch (error) {
      explain(fontMessages.fontNotAdded, error);
    }
    // Reached after success, refusal and error alike, as the catch swallows what was thrown.
    // Without it every card would stay disabled.
    setAdding(null);
  }

  async function addFiles() {
    setStatus(null);
    try {
      const { fonts, broken, added } = await strovia.addFontFiles();
      showUserFonts(fonts);
      // Broken files take precedence: with two fonts added and one broken, only the broken one is
      // named. With none broken and none added, the status line stays empty.
      const [name] = broken;
      if (name !== undefined && broken.length === 1) refuse(t(fontMessages.fontFileBroken, { name }));
      else if (broken.length > 1) refuse(t(fontMessages.fontFilesBroken, { count: broken.length }));
      else if (added > 0) setStatus({ text: t(fontMessages.fontsAdded, { count: added }), isBad: false });
    } catch (error) {
      explain(fontMessages.filesNotAdded, error);
    }
  }

  const tabButton = (id: typeof tab, name: string) => (
    <button
      type="button"
      role="tab"
      aria-selected={tab === id}
      className={tab === id ? 'on' : undefined}
      onClick={() => setTab(id)}
    >
      {name}
    </button>
  );
  return (
    <Modal
      title={t(fontMessages.fonts)}
      className="sv-fonts"
      onClose={onClose}
      footer={
        <button type="button" className="btn sv-main" onClick={onClose}>
          {t(commonMessages.done)}
        </button>
      }
    >
      <div role="tablist" className="seg">
        {tabButton('google', 'Google Fonts')}
        {tabButton('files', t(fontMessages.yourFonts))}
      </div>
      {tab === 'google' ? (
        <GoogleFontsTab query={query} onQuery={setQuery} adding={adding} onPick={pick} />
      ) : (
        <button type="button" className="sv-add-font-file" onClick={addFiles}>
          <Icon name="i-plus" />
          <b>{t(fontMessages.addFontFile)}</b>
          <small>{t(fontMessages.fontTypes)}</small>
        </button>
      )}
      <p className={status?.isBad ? 'sv-problem' : 'sv-note'} aria-live="polite">
        {status?.text} {status?.isBad && <GetHelp />}
      </p>
    </Modal>
  );
}
