import { PROVIDER_NAMES, type SignInProvider } from '../../shared/sign-in/providers.ts';
import { accountIdentityMessages } from '../../shared/words/account-identity-messages.ts';
import { fill, type Message } from '../../shared/words/message.ts';
import type { CallbackError } from './callback-answer.ts';
import { signInMessages } from './sign-in-error-messages.ts';

export function signInErrorText(code: string): Message {
  if (code === 'account_not_linked') return signInMessages.linkRequired;
  return code === 'access_denied' ? signInMessages.cancelled : signInMessages.unfinished;
}

export const LINKED_ELSEWHERE = 'account_already_linked_to_different_user';

type Refusal = Pick<CallbackError, 'code' | 'owner' | 'move'>;

export function linkErrorText(provider: SignInProvider, { code, owner, move }: Refusal): Message {
  if (code === 'access_denied') return signInMessages.linkCancelled;
  if (code !== LINKED_ELSEWHERE) return signInMessages.linkUnfinished;
  const only = move === 'only_login';
  const values = { provider: PROVIDER_NAMES[provider] };
  if (!owner) return fill(only ? signInMessages.linkedElsewhereOnly : signInMessages.linkedElsewhere, values);
  return fill(only ? signInMessages.linkedElsewhereOnlyTo : signInMessages.linkedElsewhereTo, { ...values, owner });
}

export const transferErrorText = (provider: SignInProvider, refusal: Refusal): Message =>
  refusal.code === 'last_login' ? accountIdentityMessages.lastLogin : linkErrorText(provider, refusal);
