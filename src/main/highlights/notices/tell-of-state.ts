import type { Shell } from '../../../platform/shell.ts';
import type { HighlightsState } from '../../../shared/highlights/highlights-state.ts';
import type { HighlightsKey, VodId } from '../../../shared/links/vod-ids.ts';
import { findVod } from '../../vods/open/open-vods.ts';
import { vodTitle } from '../../vods/open/vod-info.ts';
import { createNoticeTracker } from './notice-tracker.ts';
import { isLookingAt, showReadyNotice } from './ready-notice.ts';

const isDue = createNoticeTracker();
let shell: Pick<Shell, 'windows'> = { windows: [] };

/** Notices are for those who look at something else. */
export const watchWindows = (opened: Pick<Shell, 'windows'>) => {
  shell = opened;
};

/** Every state of a VOD's highlights passes here, whether it is told or answered. `asked`: the user pressed Find. */
export function tellOfState(key: HighlightsKey, vodId: VodId | null, state: HighlightsState, asked = false) {
  // It remembers each state, also those that nobody hears of.
  if (!isDue(key, state, { asked, now: Date.now() })) return;
  const vod = vodId && findVod(vodId);
  if (!vod || isLookingAt(vod.id, shell.windows)) return;
  void showReadyNotice({ id: vod.id, title: vodTitle(vod), uploader: vod.info.uploader });
}
