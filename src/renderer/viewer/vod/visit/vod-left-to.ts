import type { VodVisitState } from '../../../../shared/reports/vod-visit.ts';
import { hashParam, screenFromHash } from '../../../frame/routes/routes.ts';

/** Where the user went who left a VOD, by the new address. */
export function vodLeftTo(hash: string, vodId: string): NonNullable<VodVisitState['left']> {
  const screen = screenFromHash(hash);
  if (screen !== 'viewer') return screen;
  const vod = hashParam(hash, 'vod');
  if (!vod) return 'viewer';
  return vod === vodId ? 'other' : 'vod';
}
