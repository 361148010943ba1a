import { z } from 'zod';
import { PROVIDER_NAMES } from '../../src/shared/sign-in/providers.ts';
import type { Account, Accounts, Login } from '../accounts/accounts.ts';
import { tokenOf } from '../accounts/sessions.ts';
import type { Routes } from '../routes.ts';
import { type Tickets, tickets } from '../tickets.ts';
import { callBack, cancelAddress, type Question, QuestionSchema } from './callback.ts';
import type { Grant } from './codes.ts';
import { loginFrom, loginPage } from './login-page.ts';

/** A question about the account of somebody who is signed in already. */
interface Linking extends Question {
  readonly account: Account;
}
interface Transfer extends Linking {
  readonly challenge: string;
}
/** A login that its user wants in this account. */
interface Move {
  readonly login: Login;
  readonly account: Account;
}

const refused = (error: string, status = 400) => Response.json({ error }, { status });

/** Further logins for an account, also those that another account has. */
export function linkingRoutes(accounts: Accounts, codes: Tickets<Grant>): Routes {
  const links = tickets<Linking>();
  const transfers = tickets<Transfer>();
  const moves = tickets<Move>();
  const accountOf = (request: Request) => accounts.bySession(tokenOf(request));

  /** Opens a page of its own for a question, and answers its address. */
  async function ask<Asked extends Linking>(request: Request, pages: Tickets<Asked>, schema: z.ZodType<object>) {
    const account = accountOf(request);
    if (!account) return refused('signed_out', 401);
    const question = { ...schema.parse(await request.json()), account } as Asked;
    return Response.json({ url: `${request.url}/${pages.issue(question)}` });
  }

  const page = (verb: string, pages: Tickets<Linking>) => (_: Request, ticket: string) => {
    const question = pages.look(ticket);
    if (!question) return new Response('This page is no longer valid. Start again in Strovia.', { status: 410 });
    const { provider, account } = question;
    const title = `${verb} ${PROVIDER_NAMES[provider]} to ${account.username ? `@${account.username}` : account.name}`;
    return loginPage({ provider, title, accounts: accounts.all, cancel: cancelAddress(question) });
  };

  return {
    'POST /desktop/link': (request) => ask(request, links, QuestionSchema),
    'GET /desktop/link/{ticket}': page('Link', links),
    'POST /desktop/link/{ticket}': async (request, ticket) => {
      const question = links.look(ticket);
      const login = question && (await loginFrom(request, question.provider));
      if (!login) return Response.redirect(request.url, 303);
      const { account } = question;
      const holder = accounts.holderOf(login);
      if (holder && holder !== account) {
        return callBack(question, {
          error: 'account_already_linked_to_different_user',
          ...(holder.username && { owner: holder.username }),
          move: holder.logins.length > 1 ? moves.issue({ login, account }) : 'only_login',
        });
      }
      accounts.giveLogin(login, account);
      await accounts.save();
      return callBack(question, { linked: '1' });
    },

    'POST /desktop/transfer': (request) => ask(request, transfers, QuestionSchema.extend({ challenge: z.string() })),
    'GET /desktop/transfer/{ticket}': page('Move', transfers),
    'POST /desktop/transfer/{ticket}': async (request, ticket) => {
      const question = transfers.look(ticket);
      const login = question && (await loginFrom(request, question.provider));
      if (!login) return Response.redirect(request.url, 303);
      const { account, challenge } = question;
      const redeem = async (trade: Request) =>
        accountOf(trade) === account
          ? Response.json({ ticket: moves.issue({ login, account }) })
          : refused('invalid_grant');
      return callBack(question, { code: codes.issue({ challenge, redeem }) });
    },
    'POST /desktop/transfer/confirm': async (request) => {
      const { ticket } = z.object({ ticket: z.string() }).parse(await request.json());
      const move = moves.take(ticket);
      if (!move || accountOf(request) !== move.account) return refused('invalid_grant');
      const holder = accounts.holderOf(move.login);
      if (holder && holder !== move.account && holder.logins.length === 1) return refused('last_login', 409);
      accounts.giveLogin(move.login, move.account);
      await accounts.save();
      return Response.json({});
    },
  };
}
