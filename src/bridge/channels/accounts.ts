/*
 * Declares how the accounts document crosses the bridge, read, saved or announced as a whole.
 * `z.custom` without a predicate accepts every value, so its type binds only the compiler.
 */
import { z } from 'zod';
import type { AccountsDocument } from '../../shared/accounts/accounts-document.ts';
import { event, request } from '../channel.ts';

export const accountRequests = {
  getAccounts: request<() => AccountsDocument>('accounts:get', [], { beforeSignIn: true }),
  saveAccounts: request<(doc: AccountsDocument) => AccountsDocument>('accounts:save', [z.custom<AccountsDocument>()]),
};

export const accountEvents = {
  accountsChanged: event<AccountsDocument>()('accounts:changed', 'onAccountsChanged'),
};
