import type { SyncStatus } from '../../shared/sync/sync-status.ts';
import { pushEvent } from '../core/push-event.ts';

let status: SyncStatus = { state: 'off' };
let lastSyncedAt: number | null = null;

export const getSyncStatus = () => status;

export function setSyncStatus(next: SyncStatus) {
  status = next;
  pushEvent('syncChanged', next);
}

export const sayOn = (offline: boolean) => setSyncStatus({ state: 'on', lastSyncedAt, offline });

export function saySynced() {
  lastSyncedAt = Date.now();
  sayOn(false);
}
