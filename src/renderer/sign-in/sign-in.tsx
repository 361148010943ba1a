import './sign-in.css';
import { GateScreen } from '../frame/gate-screen.tsx';
import { LanguageMenu } from '../frame/language-menu.tsx';
import { useSignInStatus } from '../stores/status-mirrors.ts';
import { useT } from '../words/use-t.ts';
import { LoginButtons } from './login-buttons.tsx';
import { SignInError } from './sign-in-error.tsx';
import { signInMessages } from './sign-in-messages.ts';
import { SignInWait } from './sign-in-wait.tsx';

/** While the browser is open, another login can still be chosen: it takes the first one's place. */
export function SignIn() {
  const t = useT();
  const status = useSignInStatus();
  const waitingFor = status?.state === 'waiting' ? status.provider : undefined;
  return (
    <GateScreen title="Strovia" actions={<LanguageMenu />}>
      <div className="sv-sign-in">
        <p className="sv-note">{t(signInMessages.signInWith)}</p>
        <LoginButtons waitingFor={waitingFor} />
        {waitingFor ? <SignInWait /> : <SignInError status={status} />}
      </div>
    </GateScreen>
  );
}
