import './choose-username.css';
import { type FormEvent, useEffect, useId, useState } from 'react';
import { cleanUsername, isReservedUsername, typedUsername, USERNAME_MAX } from '../../../shared/sign-in/username.ts';
import { accountIdentityMessages } from '../../../shared/words/account-identity-messages.ts';
import { GateScreen } from '../../frame/gate-screen.tsx';
import { LanguageMenu } from '../../frame/language-menu.tsx';
import { signInMessages } from '../../sign-in/sign-in-messages.ts';
import { SignedInAs } from '../../sign-in/signed-in-as.tsx';
import { useT } from '../../words/use-t.ts';

/** For a new account. A saved username comes back with the sign-in status, and the gates let the user on. */
export function ChooseUsername() {
  const t = useT();
  const rules = useId();
  const [typed, setTyped] = useState<string | null>(null);
  const [saving, setSaving] = useState(false);

  useEffect(() => {
    strovia.signInUsernameSuggestion().then(
      (suggestion) => setTyped((now) => now ?? suggestion),
      () => {},
    );
  }, []);

  const username = cleanUsername(typed);
  const reserved = isReservedUsername(typedUsername(typed ?? ''));

  async function save(event: FormEvent) {
    event.preventDefault();
    if (!username || saving) return;
    setSaving(true);
    await strovia.signInUsername(username).catch(() => {});
    setSaving(false);
  }

  return (
    <GateScreen title={t(signInMessages.chooseTitle)} actions={<LanguageMenu />}>
      <SignedInAs />
      <form className="sv-username" onSubmit={save}>
        <div className="sv-handle">
          <span aria-hidden>@</span>
          <input
            className="sv-field"
            // biome-ignore lint/a11y/noAutofocus: the screen is there for this field alone
            autoFocus
            aria-label={t(accountIdentityMessages.username)}
            aria-describedby={rules}
            autoComplete="username"
            spellCheck={false}
            // One more than fits, for those who type the "@".
            maxLength={USERNAME_MAX + 1}
            value={typed ?? ''}
            onChange={(event) => setTyped(event.target.value)}
          />
        </div>
        <button type="submit" className="btn sv-main sv-large" disabled={!username || saving}>
          {t(signInMessages.chooseContinue)}
        </button>
        <p id={rules} className="sv-note">
          {t(reserved ? accountIdentityMessages.usernameReserved : signInMessages.chooseRules)}
        </p>
      </form>
    </GateScreen>
  );
}
