/*
 * Runs a sign-in from opening the browser to storing the new session. startSignIn listens for the
 * browser's answer before it opens the page, and the answer comes back through onAnswer, where a
 * code goes on to finishSignIn. Each flow holds an isCurrent check from beginFlow and repeats it
 * after its waits, so that a flow replaced or cancelled meanwhile leaves the status and the
 * session alone.
 */
import type { AppWindow } from '../../platform/app-window.ts';
import type { SignInProvider } from '../../shared/sign-in/providers.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { failureReason } from '../../shared/words/failure.ts';
import type { Message } from '../../shared/words/message.ts';
import { startOwnService } from '../core/service-address.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { eventToken } from '../reports/usage-props.ts';
import { openAccountPage } from './account-page.ts';
import { askService } from './ask-service.ts';
import { beginFlow, newSecrets } from './browser-flow.ts';
import { closeCallbackServer, startCallbackServer } from './callback-server.ts';
import { fetchAccessProof, refreshLogins } from './check-in.ts';
import { now } from './clock.ts';
import { signInErrorText } from './error-texts.ts';
import { returnPageMessages } from './return-page-messages.ts';
import { saveSession, sessionToken } from './session.ts';
import { TokenAnswerSchema } from './session-record.ts';
import { signInMessages } from './sign-in-error-messages.ts';
import { getSignInStatus, publishSignInStatus, signInErrorFields, signInStatusNow } from './sign-in-status.ts';
import { endServerSession } from './sign-out.ts';

/** Signs in through the browser; while somebody is signed in, another account then takes that one's place. */
export async function startSignIn(provider: SignInProvider, window: AppWindow): Promise<SignInStatus> {
  const isCurrent = beginFlow();
  const switching = sessionToken() !== null;
  const { state, verifier, challenge } = newSecrets();
  try {
    await startOwnService();
    if (!isCurrent()) return getSignInStatus();
    // The port is known only once the server listens, and the page's address needs it.
    const port = await startCallbackServer({
      state,
      window,
      onAnswer: (answer) => {
        if (answer.kind === 'code') return finishSignIn(provider, answer.code, verifier, isCurrent);
        // An answer that is neither a code nor an error is reported as no_code.
        const code = answer.kind === 'error' ? answer.code : 'no_code';
        const problem = signInErrorText(code);
        publishSignInStatus(signInStatusNow(signInErrorFields(problem)));
        trackUsage('sign_in_failed', { provider, switching, reason: eventToken(code) });
        return problem;
      },
    });
    if (!isCurrent()) return getSignInStatus();
    const question = { provider, port: String(port), state, challenge, ...(switching && { switch: '1' }) };
    openAccountPage(`/desktop/sign-in?${new URLSearchParams(question)}`);
    // While switching, the status stays signed-in and only gains switchingTo; the waiting state
    // would hide the user who is still signed in.
    publishSignInStatus(switching ? signInStatusNow({ switchingTo: provider }) : { state: 'waiting', provider });
  } catch (error) {
    // closeCallbackServer takes no flow, so an outdated one has to leave before it, or it could
    // close the server of its successor.
    if (!isCurrent()) return getSignInStatus();
    closeCallbackServer();
    tellFailure(provider, error);
  }
  return getSignInStatus();
}

function tellFailure(provider: SignInProvider, error: unknown) {
  console.error("[sign-in] couldn't finish:", error);
  publishSignInStatus(signInStatusNow(signInErrorFields(signInMessages.unfinished)));
  trackUsage('sign_in_failed', { provider, reason: 'failed', failure: failureReason(error) });
}

/** Trades the code that the browser brought for a session, and says how that went. */
export async function finishSignIn(
  provider: SignInProvider,
  code: string,
  verifier: string,
  isCurrent: () => boolean,
): Promise<Message> {
  /** A session at the service that nobody will use. */
  let unused: string | null = null;
  try {
    const response = await askService('/desktop/token', { json: { code, verifier }, limit: 15_000 });
    // A refusal makes this parse false, which yields no data: a 400 ends as "the server answered
    // 400".
    const { data } = TokenAnswerSchema.safeParse(response.ok && (await response.json()));
    if (!data) throw new Error(`the server answered ${response.status}`);
    const { token, user } = data;
    // From here until the former token takes its place below, each way out makes finally end the
    // new session at the service.
    unused = token;
    const proof = await fetchAccessProof(token, user.id);
    if (!isCurrent()) return signInMessages.cancelled;

    // Must come before saveSession, which replaces the held token: now the former session is the
    // one to end, or null when nobody was signed in.
    unused = sessionToken();
    const time = now();
    saveSession({ token, user, provider, proof, checkedInAt: time, seenAt: time });
    publishSignInStatus(signInStatusNow({}));
    refreshLogins(token);
    return returnPageMessages.signedIn;
  } catch (error) {
    if (!isCurrent()) return signInMessages.cancelled;
    tellFailure(provider, error);
    return signInMessages.unfinished;
  } finally {
    if (unused) endServerSession(unused);
  }
}
