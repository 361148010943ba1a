import { z } from 'zod';
import type { SyncStatus } from '../../shared/sync/sync-status.ts';
import { event, request } from '../channel.ts';

const SYNC_CHOICES = ['both', 'computer', 'account'] as const;
export type SyncChoice = (typeof SYNC_CHOICES)[number];

export const syncRequests = {
  syncStatus: request<() => SyncStatus>('sync:status', [], { beforeSignIn: true }),
  syncChoose: request<(choice: SyncChoice) => void>('sync:choose', [z.enum(SYNC_CHOICES, 'unknown choice')]),
};

export const syncEvents = {
  syncChanged: event<SyncStatus>()('sync:changed', 'onSync'),
  /** What a sync changed on this computer. */
  syncSynced: event<{ accounts: boolean; templates: boolean; settings: boolean }>()('sync:synced', 'onSyncedChanges'),
};
