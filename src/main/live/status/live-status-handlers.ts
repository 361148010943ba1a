import type { Handlers } from '../../core/handlers.ts';
import { checkLiveNow } from './check-live-now.ts';
import { currentLiveStatus } from './known-status.ts';

export const liveStatusHandlers: Handlers<'liveStatus' | 'checkStreamerNow'> = {
  liveStatus: currentLiveStatus,
  checkStreamerNow: (id) => checkLiveNow(id),
};
