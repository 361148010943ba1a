import { askService } from './ask-service.ts';
import { beginFlow } from './browser-flow.ts';
import { saveSession, sessionToken } from './session.ts';
import { publishSignInStatus, signInStatusNow } from './sign-in-status.ts';

/** Makes the token worthless. Without the service it stays good there, but nobody here knows it any more. */
export async function endServerSession(token: string) {
  // A body is expected, with nothing in it.
  await askService('/api/auth/sign-out', { token, json: {} }).catch(() => {});
}

export async function signOut() {
  beginFlow();
  const token = sessionToken();
  const stored = saveSession(null);
  publishSignInStatus({ state: 'signed-out' });
  await Promise.all([stored, token && endServerSession(token)]);
}

/** Ends what the browser was asked, and clears what was said about the account. */
export function cancelSignIn() {
  beginFlow();
  publishSignInStatus(signInStatusNow({}));
}
