import './login-buttons.css';
import { PROVIDER_NAMES, SIGN_IN_PROVIDERS, type SignInProvider } from '../../shared/sign-in/providers.ts';
import { onFirstClick } from '../widgets/double-clicks.ts';
import { useT } from '../words/use-t.ts';
import { LoginMark } from './login-mark.tsx';
import { signInMessages } from './sign-in-messages.ts';

interface LoginButtonsProps {
  providers?: readonly SignInProvider[];
  /** Side by side, as small as they are in a row of other things. */
  compact?: boolean;
  /** Add the login to the account of the user who is signed in. */
  link?: boolean;
  /** The one that the browser is open for. */
  waitingFor?: SignInProvider | undefined;
}

/** Each button leads to its login's page in the browser. */
export function LoginButtons({
  providers = SIGN_IN_PROVIDERS,
  compact = false,
  link = false,
  waitingFor,
}: LoginButtonsProps) {
  const t = useT();
  const start = (provider: SignInProvider) =>
    (link ? strovia.signInLink(provider) : strovia.signIn(provider)).catch((error) =>
      console.error("[sign-in] the login couldn't be started", error),
    );
  return (
    <ul
      className={compact ? 'sv-logins compact' : 'sv-logins'}
      aria-label={t(link ? signInMessages.link : signInMessages.signInWith)}
    >
      {providers.map((provider) => (
        <li key={provider}>
          <button
            type="button"
            className={compact ? 'btn sv-small' : 'btn sv-large'}
            aria-busy={provider === waitingFor}
            onClick={onFirstClick(() => start(provider))}
          >
            {provider === waitingFor ? <span className="sv-spinner" /> : <LoginMark provider={provider} />}
            {link ? t(signInMessages.linkProvider, { provider: PROVIDER_NAMES[provider] }) : PROVIDER_NAMES[provider]}
          </button>
        </li>
      ))}
    </ul>
  );
}
