import { z } from 'zod';
import type { AppWindow } from '../../platform/app-window.ts';
import type { SignInProvider } from '../../shared/sign-in/providers.ts';
import type { SignInStatus } from '../../shared/sign-in/sign-in-status.ts';
import { accountIdentityMessages } from '../../shared/words/account-identity-messages.ts';
import type { Message } from '../../shared/words/message.ts';
import { makeAccountPage, openAccountPage } from './account-page.ts';
import { askService } from './ask-service.ts';
import { beginFlow, forgetMoves, type MoveTicket, newSecrets, pending } from './browser-flow.ts';
import { closeCallbackServer, startCallbackServer } from './callback-server.ts';
import { refreshLogins } from './check-in.ts';
import { transferErrorText } from './error-texts.ts';
import { sessionToken } from './session.ts';
import { signInMessages } from './sign-in-error-messages.ts';
import { getSignInStatus, publishSignInStatus, signInErrorFields, signInStatusNow } from './sign-in-status.ts';

const ErrorAnswerSchema = z.object({ error: z.string() });
const TicketAnswerSchema = z.object({ ticket: z.string() });

const errorCode = (answer: unknown) => ErrorAnswerSchema.safeParse(answer).data?.error ?? 'failed';
const tellError = (message: Message) => publishSignInStatus(signInStatusNow(signInErrorFields(message)));

/** Moves a login here that belongs to another account: at once when linking it has shown whose it is, else through the browser. */
export async function startTransfer(provider: SignInProvider, window: AppWindow): Promise<SignInStatus> {
  const token = sessionToken();
  if (!token) return getSignInStatus();
  const { move } = pending;
  const isNewest = beginFlow();
  const isCurrent = () => isNewest() && sessionToken() === token;
  if (move?.provider === provider && move.token === token) {
    const done = await sendTransferConfirm(move, true);
    if (done || !isCurrent()) return getSignInStatus();
  }

  const { state, verifier, challenge } = newSecrets();
  try {
    const port = await startCallbackServer({
      state,
      window,
      onAnswer: (answer) => {
        if (answer.kind === 'code') return finishTransfer(answer.code, verifier, token, provider, isCurrent);
        const problem = transferErrorText(provider, answer.kind === 'error' ? answer : { code: 'no_code' });
        if (isCurrent()) tellError(problem);
        return problem;
      },
    });
    const page = await makeAccountPage('transfer', token, { provider, port, state, challenge });
    if (!isCurrent()) return getSignInStatus();
    publishSignInStatus(signInStatusNow({ linking: provider }));
    openAccountPage(page);
  } catch (error) {
    if (!isCurrent()) return getSignInStatus();
    console.error("[sign-in] couldn't start moving a login:", error);
    closeCallbackServer();
    tellError(accountIdentityMessages.transferFailed);
  }
  return getSignInStatus();
}

/** The user has signed in with the login: once confirmed here, it moves. Says what to do next. */
async function finishTransfer(
  code: string,
  verifier: string,
  token: string,
  provider: SignInProvider,
  isCurrent: () => boolean,
): Promise<Message> {
  const tell = (problem: Message) => {
    if (isCurrent()) tellError(problem);
    return problem;
  };
  try {
    const response = await askService('/desktop/token', { token, json: { code, verifier } });
    const answer = await response.json();
    const { data } = TicketAnswerSchema.safeParse(response.ok && answer);
    if (!data) return tell(transferErrorText(provider, { code: errorCode(answer) }));
    if (!isCurrent()) return signInMessages.linkCancelled;
    pending.transfer = { ticket: data.ticket, provider, token };
    publishSignInStatus(signInStatusNow({ transfer: provider }));
    return accountIdentityMessages.confirmInApp;
  } catch {
    return tell(accountIdentityMessages.transferFailed);
  }
}

export async function confirmTransfer(): Promise<SignInStatus> {
  const { transfer } = pending;
  if (transfer && transfer.token === sessionToken()) {
    forgetMoves();
    await sendTransferConfirm(transfer, false);
  }
  return getSignInStatus();
}

/** Answers false when the ticket is no longer good and the browser may be asked instead; all else has been told. */
async function sendTransferConfirm({ ticket, provider, token }: MoveTicket, mayAskBrowser: boolean): Promise<boolean> {
  try {
    const response = await askService('/desktop/transfer/confirm', { token, json: { ticket } });
    const answer = await response.json();
    if (sessionToken() !== token) return true;
    if (response.ok) {
      publishSignInStatus(signInStatusNow({}));
      await refreshLogins(token);
      return true;
    }
    const code = errorCode(answer);
    if (mayAskBrowser && code === 'invalid_grant') return false;
    tellError(transferErrorText(provider, { code }));
  } catch {
    if (sessionToken() === token) tellError(accountIdentityMessages.transferFailed);
  }
  return true;
}
