/*
 * Draws the account part of the settings from the sign-in status that it is given. A signed-in
 * user gets the rows for their name, logins and deletion; any other state gets a sign-in row and
 * the row for Twitch. The buttons only ask for a change: they call `strovia` or `cancelSignIn`,
 * and the rows turn into other rows when a new status comes in as a prop. Whether the delete
 * dialog is open is the one thing remembered here.
 */
import { useState } from 'react';
import type { SignInStatus } from '../../../shared/sign-in/sign-in-status.ts';
import { cancelSignIn } from '../../sign-in/cancel-sign-in.ts';
import { LoginButtons } from '../../sign-in/login-buttons.tsx';
import { SignInError } from '../../sign-in/sign-in-error.tsx';
import { signInMessages } from '../../sign-in/sign-in-messages.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { Section } from '../rows/section.tsx';
import { SettingRow } from '../rows/setting-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { settingsMessages } from '../settings-messages.ts';
import { accountSectionMessages } from './account-section-messages.ts';
import { DeleteAccountDialog } from './delete-account-dialog.tsx';
import { FollowsAfterTwitchLink } from './follows-after-twitch-link.tsx';
import { LoginsRow } from './logins-row.tsx';
import { TwitchRow } from './twitch-row.tsx';

/**
 * Picked out of the union by its `state` tag, so `SignedInRows` can read `user` without a check.
 * `SignedOutRow` takes exactly the rest through `Exclude`.
 */
type SignedIn = Extract<SignInStatus, { state: 'signed-in' }>;

export function AccountSection({ status }: { status: SignInStatus }) {
  const t = useT();
  return (
    <Section id="account" icon="i-users" title={t(settingsMessages.account)} also={searchNames.account}>
      {status.state === 'signed-in' ? (
        <SignedInRows status={status} />
      ) : (
        <>
          <SignedOutRow status={status} />
          <TwitchRow />
        </>
      )}
    </Section>
  );
}

function SignedInRows({ status }: { status: SignedIn }) {
  const t = useT();
  // Lives only as long as the signed-in rows do. When the status leaves 'signed-in', these rows
  // are unmounted, and an open delete dialog goes with them.
  const [isDeleting, setIsDeleting] = useState(false);
  const { user } = status;
  // Success changes nothing here, as it is the next status that swaps the rows. A failure is
  // logged and the row stays as it was.
  const signOut = () => strovia.signOut().catch((error) => console.error("[sign-in] it couldn't be ended", error));
  return (
    <>
      <SettingRow
        label={user.username ? `@${user.username}` : user.name}
        detail={user.email}
        also={searchNames.signOut}
      >
        <button type="button" className="btn" onClick={signOut}>
          {t(accountSectionMessages.signOut)}
        </button>
      </SettingRow>
      <LoginsRow status={status} />
      <FollowsAfterTwitchLink />
      <SettingRow label={t(accountSectionMessages.deleteAccount)} also={searchNames.deleteAccount}>
        <button type="button" className="btn sv-danger" onClick={() => setIsDeleting(true)}>
          {t(commonMessages.delete)}
        </button>
      </SettingRow>
      {isDeleting && <DeleteAccountDialog user={user} onClose={() => setIsDeleting(false)} />}
    </>
  );
}

/** For builds that let people in without an account. */
function SignedOutRow({ status }: { status: Exclude<SignInStatus, SignedIn> }) {
  const t = useT();
  // This state comes first because it carries `provider`, which tells `LoginButtons` what is being
  // waited for. Whatever is left below may carry an `error`.
  if (status.state === 'waiting') {
    return (
      <SettingRow label={t(accountSectionMessages.signingIn)} detail={t(signInMessages.continueInBrowser)}>
        <LoginButtons compact waitingFor={status.provider} />
        <button type="button" className="btn sv-small" onClick={cancelSignIn}>
          {t(commonMessages.cancel)}
        </button>
      </SettingRow>
    );
  }
  return (
    <SettingRow
      label={t(accountSectionMessages.notSignedIn)}
      detail={status.error ? <SignInError status={status} /> : t(accountSectionMessages.signInWithOne)}
    >
      <LoginButtons compact />
    </SettingRow>
  );
}
