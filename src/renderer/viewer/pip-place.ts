import { hashParam, screenFromHash } from '../frame/routes/routes.ts';

/** Where a stream goes on that was left: its tile, a corner of the window, or nowhere beside a VOD. */
export function pipPlace(hash: string): 'viewer' | 'corner' | 'stop' {
  if (screenFromHash(hash) !== 'viewer') return 'corner';
  return hashParam(hash, 'vod') ? 'stop' : 'viewer';
}
