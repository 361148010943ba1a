import type { syncRequests } from '../../bridge/channels/sync.ts';
import type { Handlers } from '../core/handlers.ts';
import { chooseSync } from './sync-choice.ts';
import { getSyncStatus } from './sync-status.ts';

export const syncHandlers: Handlers<keyof typeof syncRequests> = {
  syncStatus: getSyncStatus,
  syncChoose: (choice) => chooseSync(choice),
};
