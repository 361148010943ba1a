import './manage-socials.css';
import { TopBar } from '../frame/top-bar/top-bar.tsx';
import { RendersGoTo } from '../settings/renders-go-to.tsx';
import { useAccounts } from '../stores/accounts-mirror.ts';
import { useSettings } from '../stores/settings-store.ts';
import { useT } from '../words/use-t.ts';
import { SocialAccounts } from './social-accounts.tsx';
import { socialMessages } from './social-messages.ts';

/** The user's social accounts, in their groups. */
export function ManageSocials() {
  const t = useT();
  const accounts = useAccounts();
  const [settings, update] = useSettings();
  return (
    <>
      <TopBar screen="socials" />
      <main className="sv-socials">
        {accounts && settings && (
          <>
            <SocialAccounts
              accounts={accounts}
              outputFolder={settings.outputFolder}
              heading={t(socialMessages.socialAccounts)}
            />
            <div className="sv-card">
              <RendersGoTo settings={settings} update={update} />
            </div>
          </>
        )}
      </main>
    </>
  );
}
