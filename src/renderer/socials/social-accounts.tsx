import './social-accounts.css';
import { useState } from 'react';
import type { AccountsDocument, SocialAccount } from '../../shared/accounts/accounts-document.ts';
import { SOCIAL_PLATFORMS } from '../../shared/accounts/social-platforms.ts';
import { setupMessages } from '../setup/setup-messages.ts';
import { Icon } from '../widgets/icon.tsx';
import { useT } from '../words/use-t.ts';
import { AccountList } from './account-list.tsx';
import { GroupStreamersDialog } from './group-streamers-dialog.tsx';
import { SocialDialog } from './social-dialog.tsx';
import { SocialMark } from './social-mark.tsx';
import { socialMessages } from './social-messages.ts';

type Popup =
  | { kind: 'social'; editing?: SocialAccount; linkToGroup?: string; toStreamers?: boolean | undefined }
  | { kind: 'group'; groupId: string; toStreamers?: boolean | undefined };

interface SocialAccountsProps {
  accounts: AccountsDocument;
  outputFolder: string;
}

/** The list of the social accounts, with all that can be done to it. */
export function SocialAccounts({ accounts, outputFolder }: SocialAccountsProps) {
  const t = useT();
  const [popup, setPopup] = useState<Popup | null>(null);
  const close = () => setPopup(null);
  const add = (
    <button type="button" className="btn" onClick={() => setPopup({ kind: 'social' })}>
      <Icon name="i-plus" />
      {t(setupMessages.addAccount)}
    </button>
  );
  return (
    <div className="sv-social-accounts">
      {accounts.socials.length ? (
        <>
          <AccountList
            accounts={accounts}
            outputFolder={outputFolder}
            onEdit={(editing, toStreamers) => setPopup({ kind: 'social', editing, toStreamers })}
            onLink={(linkToGroup) => setPopup({ kind: 'social', linkToGroup })}
            onGroup={(groupId, toStreamers) => setPopup({ kind: 'group', groupId, toStreamers })}
          />
          {add}
        </>
      ) : (
        <div className="sv-no-accounts">
          <span>
            {SOCIAL_PLATFORMS.map((platform) => (
              <SocialMark key={platform} platform={platform} />
            ))}
          </span>
          <p>{t(socialMessages.addFirst)}</p>
          {add}
        </div>
      )}
      {popup?.kind === 'social' && <SocialDialog accounts={accounts} {...popup} onClose={close} />}
      {popup?.kind === 'group' && <GroupStreamersDialog accounts={accounts} {...popup} onClose={close} />}
    </div>
  );
}
