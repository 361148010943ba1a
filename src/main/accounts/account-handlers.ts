import type { accountRequests } from '../../bridge/channels/accounts.ts';
import type { Handlers } from '../core/handlers.ts';
import { giveAccounts, takeAccounts } from './accounts-store.ts';

export const accountHandlers: Handlers<keyof typeof accountRequests> = {
  getAccounts: giveAccounts,
  saveAccounts: (accounts) => takeAccounts(accounts),
};
