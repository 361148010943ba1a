import { switchAccountsOwner } from '../accounts/accounts-store.ts';
import { accessProofKey } from '../core/service-address.ts';
import { verifyAccessProof } from './access-proof.ts';
import { now } from './clock.ts';
import { storeSession } from './session-file.ts';
import { type SignInSession, sessionLapsed } from './session-record.ts';

/** undefined until the last run's session is taken up, or somebody signs in before that. */
let session: SignInSession | null | undefined;

export const isSessionKnown = () => session !== undefined;

export const heldSession = () => session ?? null;

/** For requests to the service in the user's name; null while nobody is signed in. */
export const sessionToken = () => session?.token ?? null;

/** Whether the service let this user in, which holds for a while without asking it again. */
const proofValid = ({ proof, token, user }: SignInSession) =>
  verifyAccessProof(proof, accessProofKey(), token, user.id, now());

export const isUsable = (session: SignInSession) => proofValid(session) && !sessionLapsed(session, now());

/** Judged anew at every call: a session can end by the clock alone. */
export const isSignedIn = () => !!session && isUsable(session);

/**
 * Makes this the session, or ends it. In memory that happens at once, together with the user's own lists: nobody ever
 * sees one user's lists with the session of another. The promise settles when all is stored, and never fails.
 */
export function saveSession(next: SignInSession | null): Promise<unknown> {
  const changesUser = next?.user.id !== session?.user.id;
  session = next;
  return Promise.all([changesUser && switchAccountsOwner(next?.user.id ?? null), storeSession(next)]);
}
