/*
 * Shows which logins the account has and offers the remaining providers for linking. Everything is
 * worked out from the signed-in status on each render, with no state of its own. While a link is
 * under way, the list of logins gives way to a hint about the browser and a cancel button appears.
 * If the status names a conflict, a further button asks for that login to be moved here.
 */
import './logins-row.css';
import { PROVIDER_NAMES, SIGN_IN_PROVIDERS } from '../../../shared/sign-in/providers.ts';
import type { SignInStatus } from '../../../shared/sign-in/sign-in-status.ts';
import { accountIdentityMessages } from '../../../shared/words/account-identity-messages.ts';
import { cancelSignIn } from '../../sign-in/cancel-sign-in.ts';
import { LoginButtons } from '../../sign-in/login-buttons.tsx';
import { LoginMark } from '../../sign-in/login-mark.tsx';
import { SignInError } from '../../sign-in/sign-in-error.tsx';
import { signInMessages } from '../../sign-in/sign-in-messages.ts';
import { commonMessages } from '../../words/common-messages.ts';
import { useT } from '../../words/use-t.ts';
import { SettingRow } from '../rows/setting-row.tsx';
import { searchNames } from '../search/search-names-messages.ts';
import { accountSectionMessages } from './account-section-messages.ts';

/** The logins that lead to the account, and the others, to be linked to it or moved here from another one. */
export function LoginsRow({ status }: { status: Extract<SignInStatus, { state: 'signed-in' }> }) {
  const t = useT();
  const { provider, linking, linkConflict } = status;
  // Without a list, the provider of the current sign-in stands in for it: no `logins` and a
  // provider of 'twitch' gives ['twitch'], and neither of them gives an empty list. A list that is
  // there but empty is kept as it is.
  const linked = status.logins ?? (provider ? [provider] : []);
  // Keeps the order of `SIGN_IN_PROVIDERS`. Once all of them are linked this is empty, and the
  // login buttons are not drawn.
  const others = SIGN_IN_PROVIDERS.filter((other) => !linked.includes(other));
  // The parameter takes the type of `provider`, which may be missing, hence the check. The outcome
  // shows through the status; a failure is only logged.
  const move = (conflict: typeof provider) => {
    if (conflict) strovia.signInTransfer(conflict).catch((error) => console.error("[sign-in] it couldn't move", error));
  };
  return (
    <SettingRow
      label={t(accountSectionMessages.logins)}
      also={searchNames.logins}
      detail={
        <>
          <span className="sv-linked">
            {linking
              ? t(signInMessages.continueInBrowser)
              : linked.map((login) => (
                  <span key={login}>
                    <LoginMark provider={login} /> {PROVIDER_NAMES[login]}
                  </span>
                ))}
          </span>
          <SignInError status={status} />
          {linkConflict && (
            <button type="button" className="btn sv-small" onClick={() => move(linkConflict)}>
              <LoginMark provider={linkConflict} />
              {t(accountIdentityMessages.moveProvider, { provider: PROVIDER_NAMES[linkConflict] })}
            </button>
          )}
        </>
      }
    >
      {others.length > 0 && <LoginButtons compact link providers={others} waitingFor={linking} />}
      {linking && (
        <button type="button" className="btn sv-small sv-quiet" onClick={cancelSignIn}>
          {t(commonMessages.cancel)}
        </button>
      )}
    </SettingRow>
  );
}
