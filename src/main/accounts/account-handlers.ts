import type { Handlers } from '../core/handlers.ts';
import { giveAccounts, takeAccounts } from './accounts-store.ts';

export const accountHandlers: Handlers<'getAccounts' | 'saveAccounts'> = {
  getAccounts: giveAccounts,
  saveAccounts: (accounts) => takeAccounts(accounts),
};
