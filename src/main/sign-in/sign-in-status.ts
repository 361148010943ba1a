import type { AccountEvent, SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { accountIdentityMessages } from '../../shared/words/account-identity-messages.ts';
import type { Message } from '../../shared/words/message.ts';
import { pushEvent } from '../core/push-event.ts';
import { translate } from '../core/translate.ts';
import { heldSession } from './session.ts';
import { signInMessages } from './sign-in-error-messages.ts';

let status: SignInStatus = { state: 'signed-out' };
const listeners = new Set<() => void>();

export const getSignInStatus = () => status;

/** Called after every change; listeners read the status themselves. */
export const onSignInChange = (listener: () => void) => {
  listeners.add(listener);
};

export function publishSignInStatus(next: SignInStatus) {
  status = next;
  pushEvent('signInChanged', next);
  for (const listener of listeners) {
    try {
      listener();
    } catch (error) {
      console.error("[sign-in] a change's listener failed", error);
    }
  }
}

/** What there is to say of the session. Without an event, what was last said about its account stays said. */
export function signInStatusNow(event: AccountEvent = lastEvent()): SignInStatus {
  const session = heldSession();
  if (!session) {
    const { error, failed } = event;
    return { state: 'signed-out', ...(error && { error, ...(failed && { failed }) }) };
  }
  const { user, provider, logins } = session;
  return { state: 'signed-in', user, ...(provider && { provider }), ...(logins && { logins }), ...event };
}

function lastEvent(): AccountEvent {
  if (status.state !== 'signed-in' || status.user.id !== heldSession()?.user.id) return {};
  const { state: _state, user: _user, provider: _provider, logins: _logins, ...event } = status;
  return event;
}

/** Breakdowns, as against refusals and what the user did: these are worth another try. */
const BREAKDOWNS: readonly Message[] = [
  signInMessages.unfinished,
  signInMessages.linkUnfinished,
  accountIdentityMessages.usernameFailed,
  accountIdentityMessages.transferFailed,
];

export const signInErrorFields = (message: Message): AccountEvent => ({
  error: translate(message),
  ...(BREAKDOWNS.includes(message) && { failed: true }),
});
