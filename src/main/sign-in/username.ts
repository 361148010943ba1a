/*
 * Sets the account's username through the service, and fetches a suggestion for one. setUsername
 * checks the typed name here first, sends it, and puts the name from the answer into the held
 * session. What goes wrong passes through refuse, which publishes the text and counts the reason,
 * whereas a failed suggestion is silent and gives null.
 */
import { z } from 'zod';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { cleanUsername, isReservedUsername, typedUsername } from '../../shared/sign-in/username.ts';
import { accountIdentityMessages } from '../../shared/words/account-identity-messages.ts';
import { type FailureReason, failureReason } from '../../shared/words/failure.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { askService } from './ask-service.ts';
import { heldSession, saveSession, sessionToken } from './session.ts';
import { getSignInStatus, publishSignInStatus, signInErrorFields, signInStatusNow } from './sign-in-status.ts';

/**
 * The fields are unknown so that one odd value doesn't spoil the other; cleanUsername judges the
 * name afterwards.
 */
const ProfileAnswerSchema = z.object({ username: z.unknown(), error: z.unknown() }).partial();
const SuggestionAnswerSchema = z.object({ suggestion: z.unknown() });

const PROBLEMS = {
  invalid: accountIdentityMessages.usernameInvalid,
  reserved: accountIdentityMessages.usernameReserved,
  taken: accountIdentityMessages.usernameTaken,
  failed: accountIdentityMessages.usernameFailed,
};

/** Gives the account its username, for good. */
export async function setUsername(typed: unknown): Promise<SignInStatus> {
  const token = sessionToken();
  if (!token) return getSignInStatus();
  const username = cleanUsername(typed);
  if (!username) {
    // cleanUsername gives nothing for either fault, so the typed text is looked at again to tell a
    // reserved name from an invalid one.
    const reserved = typeof typed === 'string' && isReservedUsername(typedUsername(typed));
    return refuse(reserved ? 'reserved' : 'invalid');
  }
  try {
    const response = await askService('/v1/profile', { token, json: { username } });
    const answer = ProfileAnswerSchema.safeParse(await response.json().catch(() => null)).data ?? {};
    const session = heldSession();
    // During the request the user may have signed out or switched; saving then would bring the old
    // session back.
    if (session?.token !== token) return getSignInStatus();
    // An account that has a username already keeps that one.
    const given = response.ok || answer.error === 'username_set' ? cleanUsername(answer.username) : null;
    if (!given) return refuse(answer.error === 'username_unavailable' ? 'taken' : 'failed');
    // The user's id stays the same, so saveSession doesn't switch the owner of the accounts.
    saveSession({ ...session, user: { ...session.user, username: given } });
    publishSignInStatus(signInStatusNow({}));
    return getSignInStatus();
  } catch (error) {
    // A failure that arrives after the session changed doesn't concern the present user, so
    // nothing is published for it.
    return sessionToken() === token ? refuse('failed', failureReason(error)) : getSignInStatus();
  }
}

function refuse(reason: keyof typeof PROBLEMS, failure?: FailureReason): SignInStatus {
  publishSignInStatus(signInStatusNow(signInErrorFields(PROBLEMS[reason])));
  trackUsage('username_failed', { reason, ...(failure && { failure }) });
  return getSignInStatus();
}

/** A free username that resembles the user's name; null when the service has none. */
export async function usernameSuggestion(): Promise<string | null> {
  const token = sessionToken();
  if (!token) return null;
  try {
    const response = await askService('/v1/profile/suggestion', { token });
    const { data } = SuggestionAnswerSchema.safeParse(response.ok && (await response.json()));
    return cleanUsername(data?.suggestion);
  } catch {
    return null;
  }
}
