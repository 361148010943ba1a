import './signed-in-as.css';
import { useSignInStatus } from '../stores/status-mirrors.ts';
import { useT } from '../words/use-t.ts';
import { LoginButtons } from './login-buttons.tsx';
import { LoginMark } from './login-mark.tsx';
import { SignInError } from './sign-in-error.tsx';
import { signInMessages } from './sign-in-messages.ts';
import { SignInWait } from './sign-in-wait.tsx';

/** Who is signed in, with the way to be somebody else. */
export function SignedInAs() {
  const t = useT();
  const status = useSignInStatus();
  if (status?.state !== 'signed-in') return null;
  const { user, provider, switchingTo } = status;
  return (
    <section className="sv-card sv-signed-in">
      <div>
        {provider && <LoginMark provider={provider} />}
        <span>
          <b>{user.username ? `@${user.username}` : user.name}</b>
          <span className="sv-note">{user.email}</span>
        </span>
      </div>
      <div>
        <span className="sv-note">{t(signInMessages.notYou)}</span>
        <LoginButtons compact waitingFor={switchingTo} />
      </div>
      {switchingTo ? <SignInWait /> : <SignInError status={status} />}
    </section>
  );
}
