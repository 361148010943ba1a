import type { AppWindow } from '../../platform/app-window.ts';
import type { SignInProvider } from '../../shared/sign-in/providers.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { eventToken } from '../reports/usage-props.ts';
import { makeAccountPage, openAccountPage } from './account-page.ts';
import { beginFlow, newSecrets, pending } from './browser-flow.ts';
import type { CallbackError } from './callback-answer.ts';
import { closeCallbackServer, startCallbackServer } from './callback-server.ts';
import { refreshLogins } from './check-in.ts';
import { LINKED_ELSEWHERE, linkErrorText } from './error-texts.ts';
import { returnPageMessages } from './return-page-messages.ts';
import { sessionToken } from './session.ts';
import { getSignInStatus, publishSignInStatus, signInErrorFields, signInStatusNow } from './sign-in-status.ts';

/** The login that was to be linked belongs to another account. */
type LinkedElsewhere = (provider: SignInProvider, owner: string | null, movable: boolean) => void;
const linkedElsewhereListeners = new Set<LinkedElsewhere>();

export const onLoginLinkedElsewhere = (listener: LinkedElsewhere) => {
  linkedElsewhereListeners.add(listener);
};

/** Adds another login to the account, through the browser. */
export async function linkLogin(provider: SignInProvider, window: AppWindow): Promise<SignInStatus> {
  const isNewest = beginFlow();
  const token = sessionToken();
  if (!token) return getSignInStatus();
  const isCurrent = () => isNewest() && sessionToken() === token;
  const { state } = newSecrets();
  try {
    const port = await startCallbackServer({
      state,
      window,
      onAnswer: (answer) => {
        if (answer.kind !== 'linked') {
          const refusal = answer.kind === 'error' ? answer : { kind: 'error' as const, code: 'failed' };
          if (isCurrent()) explainRefusal(provider, token, refusal);
          return linkErrorText(provider, refusal);
        }
        if (isCurrent()) {
          publishSignInStatus(signInStatusNow({}));
          refreshLogins(token);
        }
        return returnPageMessages.linked;
      },
    });
    const page = await makeAccountPage('link', token, { provider, port, state });
    if (!isCurrent()) return getSignInStatus();
    publishSignInStatus(signInStatusNow({ linking: provider }));
    openAccountPage(page);
  } catch (error) {
    if (!isCurrent()) return getSignInStatus();
    console.error("[sign-in] couldn't start linking:", error);
    closeCallbackServer();
    publishSignInStatus(signInStatusNow(signInErrorFields(linkErrorText(provider, { code: 'failed' }))));
    trackUsage('login_link_failed', { provider, reason: 'failed', failure: failureReason(error) });
  }
  return getSignInStatus();
}

function explainRefusal(provider: SignInProvider, token: string, error: CallbackError) {
  const { code, owner = null, move } = error;
  const elsewhere = code === LINKED_ELSEWHERE;
  const movable = elsewhere && move !== 'only_login';
  if (movable && move) pending.move = { ticket: move, provider, token };
  const explained = signInErrorFields(linkErrorText(provider, error));
  publishSignInStatus(signInStatusNow({ ...explained, ...(movable && { linkConflict: provider }) }));
  if (elsewhere) for (const listener of linkedElsewhereListeners) listener(provider, owner, movable);
  trackUsage('login_link_failed', { provider, reason: eventToken(code) });
}
