import './sign-in-wait.css';
import { commonMessages } from '../words/common-messages.ts';
import { useT } from '../words/use-t.ts';
import { cancelSignIn } from './cancel-sign-in.ts';
import { signInMessages } from './sign-in-messages.ts';

/** While the user is busy in the browser. */
export function SignInWait() {
  const t = useT();
  return (
    <p className="sv-note sv-sign-in-wait" role="status">
      {t(signInMessages.continueInBrowser)}
      <button type="button" className="btn sv-small sv-quiet" onClick={cancelSignIn}>
        {t(commonMessages.cancel)}
      </button>
    </p>
  );
}
