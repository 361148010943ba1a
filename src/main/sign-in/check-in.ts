import { z } from 'zod';
import { accessProofKey } from '../core/service-address.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { verifyAccessProof } from './access-proof.ts';
import { askService } from './ask-service.ts';
import { now } from './clock.ts';
import { heldSession, isUsable, saveSession, sessionToken } from './session.ts';
import { LoginsSchema, UserSchema } from './session-record.ts';
import { publishSignInStatus, signInStatusNow } from './sign-in-status.ts';

const SessionAnswerSchema = z.object({ user: UserSchema }).nullable();
const AccessAnswerSchema = z.object({ proof: z.string() });

const answerOf = async (response: Response): Promise<unknown> => {
  if (!response.ok) throw new Error(`the server answered ${response.status}`);
  return response.json();
};

/** Fails unless the service answers with a proof that holds here. */
export async function fetchAccessProof(token: string, userId: string, limit?: number): Promise<string> {
  const { proof } = AccessAnswerSchema.parse(await answerOf(await askService('/v1/access', { token, limit })));
  if (verifyAccessProof(proof, accessProofKey(), token, userId, now())) return proof;
  throw new Error('The server did not provide a verifiable offline access proof');
}

/** Renews the session with the service; answers whether that went well. The service can also end it here. */
export async function checkSession(token: string, limit?: number): Promise<boolean> {
  try {
    const answer = await answerOf(await askService('/api/auth/get-session', { token, limit }));
    const current = SessionAnswerSchema.parse(answer);
    if (sessionToken() !== token) return false;
    if (!current) {
      loseSession('session-gone');
      return false;
    }
    const { user } = current;
    const proof = await fetchAccessProof(token, user.id, limit);
    const session = heldSession();
    if (session?.token !== token) return false;
    const time = now();
    saveSession({ ...session, user, proof, checkedInAt: time, seenAt: Math.max(session.seenAt, time) });
    publishSignInStatus(signInStatusNow());
    refreshLogins(token);
    return true;
  } catch {
    // Without an answer the session goes on by its proof.
    return false;
  }
}

/** Asks which logins the account has by now; without an answer the known ones stay. */
export async function refreshLogins(token: string) {
  try {
    const logins = LoginsSchema.parse(await answerOf(await askService('/api/auth/list-accounts', { token })));
    const session = heldSession();
    if (session?.token !== token) return;
    saveSession({ ...session, logins });
    publishSignInStatus(signInStatusNow());
  } catch {
    // The next check-in asks again.
  }
}

/** What happens every half hour: a session is renewed, or ends when it could not be for too long. */
export async function checkInNow() {
  const token = sessionToken();
  if (!token) return;
  await checkSession(token);
  const session = heldSession();
  if (session?.token !== token) return;
  if (!isUsable(session)) signOutLapsed();
  else if (now() > session.seenAt) saveSession({ ...session, seenAt: now() });
}

export const signOutLapsed = () => loseSession('lapsed');

/** The user is signed out without having asked for it here. */
export function loseSession(reason: 'session-gone' | 'lapsed' | 'account-deleted') {
  saveSession(null);
  publishSignInStatus({ state: 'signed-out' });
  trackUsage('signed_out', { reason });
}
