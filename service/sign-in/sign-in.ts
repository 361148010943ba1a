import { z } from 'zod';
import { PROVIDER_NAMES } from '../../src/shared/sign-in/providers.ts';
import { cleanUsername } from '../../src/shared/sign-in/username.ts';
import type { Account, Accounts, Login } from '../accounts/accounts.ts';
import { userRecord } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';
import type { Tickets } from '../tickets.ts';
import { callBack, cancelAddress, QuestionSchema } from './callback.ts';
import type { Grant } from './codes.ts';
import { loginFrom, loginPage } from './login-page.ts';

const SignInSchema = QuestionSchema.extend({ challenge: z.string() });

const questionOf = (request: Request) => SignInSchema.parse(Object.fromEntries(new URL(request.url).searchParams));

/** Whoever says to be "@ana" gets the account of that username, whatever its logins. */
function accountFor(accounts: Accounts, login: Login): Account {
  const username = login.name.startsWith('@') ? cleanUsername(login.name) : null;
  const named = username ? accounts.byUsername(username) : undefined;
  return named ?? accounts.holderOf(login) ?? accounts.create(login, username);
}

export const signInRoutes = (accounts: Accounts, codes: Tickets<Grant>): Routes => ({
  'GET /desktop/sign-in': (request) => {
    const question = questionOf(request);
    const { provider } = question;
    const title = `Sign in to Strovia with ${PROVIDER_NAMES[provider]}`;
    return loginPage({ provider, title, accounts: accounts.all, cancel: cancelAddress(question) });
  },
  'POST /desktop/sign-in': async (request) => {
    const question = questionOf(request);
    const login = await loginFrom(request, question.provider);
    if (!login) return Response.redirect(request.url, 303);
    const redeem = async () => {
      const account = accountFor(accounts, login);
      const token = accounts.startSession(account);
      await accounts.save();
      return Response.json({ token, user: userRecord(account) });
    };
    return callBack(question, { code: codes.issue({ challenge: question.challenge, redeem }) });
  },
});
