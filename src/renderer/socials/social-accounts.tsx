import './social-accounts.css';
import { useState } from 'react';
import type { AccountsDocument, BrandGroup, SocialAccount } from '../../shared/accounts/accounts-document.ts';
import { SOCIAL_PLATFORMS } from '../../shared/accounts/social-platforms.ts';
import { removeSocial } from '../../shared/accounts/socials.ts';
import { SocialMark } from '../frame/social-marks/social-mark.tsx';
import { editAccounts } from '../stores/accounts-mirror.ts';
import { startNewTemplate, takeNewTemplate } from '../templates/ask-for-template.ts';
import { Icon } from '../widgets/icon.tsx';
import { Toast, type ToastNote } from '../widgets/toast.tsx';
import { useT } from '../words/use-t.ts';
import { AccountList } from './account-list.tsx';
import { GroupStreamersDialog } from './group-streamers-dialog.tsx';
import { SocialDialog, type TypedSocial } from './social-dialog.tsx';
import { socialMessages } from './social-messages.ts';

/** A dialog, with what was typed there before its user went to design a template. */
type Popup =
  | {
      kind: 'social';
      editing?: SocialAccount;
      linkToGroup?: string;
      toStreamers?: boolean | undefined;
      typed?: TypedSocial;
    }
  | { kind: 'group'; groupId: string; toStreamers?: boolean | undefined; typed?: BrandGroup };

/** The dialog that sent its user away, with the new template chosen there if one was made. */
function leftPopup(): Popup | null {
  const { draft, templateId } = takeNewTemplate<Popup>() ?? {};
  if (!draft?.typed || !templateId) return draft ?? null;
  return draft.kind === 'social'
    ? { ...draft, typed: { ...draft.typed, group: { ...draft.typed.group, templateId } } }
    : { ...draft, typed: { ...draft.typed, templateId } };
}

interface SocialAccountsProps {
  accounts: AccountsDocument;
  outputFolder: string;
  /** On a screen of their own, whose main action is to add one. */
  heading?: string;
}

/** The list of the social accounts, with all that can be done to it. */
export function SocialAccounts({ accounts, outputFolder, heading }: SocialAccountsProps) {
  const t = useT();
  const [popup, setPopup] = useState<Popup | null>(heading ? leftPopup : null);
  const [note, setNote] = useState<ToastNote | null>(null);
  const close = () => setPopup(null);
  /** The way back from a removal ends with the next change. */
  const open = (next: Popup) => {
    setNote(null);
    setPopup(next);
  };

  /** A group goes with its last account, so the way back brings both. */
  const remove = (social: SocialAccount) => {
    const { groups, socials } = accounts;
    const bringBack = () => {
      editAccounts((now) => ({ ...now, groups, socials }));
      setNote(null);
    };
    editAccounts((now) => removeSocial(now, social.id));
    close();
    setNote({
      key: Date.now(),
      text: t(socialMessages.removed, { name: `@${social.handle}` }),
      undo: bringBack,
    });
  };
  const add = (
    <button type="button" className={heading ? 'btn sv-main' : 'btn'} onClick={() => open({ kind: 'social' })}>
      <Icon name="i-plus" />
      {t(socialMessages.addAccount)}
    </button>
  );
  const isEmpty = !accounts.socials.length;
  return (
    <div className="sv-social-accounts">
      {heading && (
        <header>
          <h1>{heading}</h1>
          {!isEmpty && add}
        </header>
      )}
      {isEmpty ? (
        <div className="sv-no-accounts">
          <span>
            {SOCIAL_PLATFORMS.map((platform) => (
              <SocialMark key={platform} platform={platform} />
            ))}
          </span>
          <p>{t(socialMessages.addFirst)}</p>
          {add}
        </div>
      ) : (
        <AccountList
          accounts={accounts}
          outputFolder={outputFolder}
          onEdit={(editing, toStreamers) => open({ kind: 'social', editing, toStreamers })}
          onLink={(linkToGroup) => open({ kind: 'social', linkToGroup })}
          onGroup={(groupId, toStreamers) => open({ kind: 'group', groupId, toStreamers })}
        />
      )}
      {!heading && !isEmpty && add}
      {popup?.kind === 'social' && (
        <SocialDialog
          accounts={accounts}
          {...popup}
          onNewTemplate={heading ? (typed) => startNewTemplate({ ...popup, typed }) : undefined}
          onRemove={remove}
          onClose={close}
        />
      )}
      {popup?.kind === 'group' && (
        <GroupStreamersDialog
          accounts={accounts}
          {...popup}
          onNewTemplate={heading ? (typed) => startNewTemplate({ ...popup, typed }) : undefined}
          onClose={close}
        />
      )}
      {note && <Toast note={note} onDone={() => setNote(null)} />}
    </div>
  );
}
