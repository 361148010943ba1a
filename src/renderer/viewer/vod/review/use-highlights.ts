import { useState } from 'react';
import { highlightsKey } from '../../../../shared/highlights/vod-key.ts';
import type { HighlightsKey, VodId } from '../../../../shared/links/vod-ids.ts';
import type { AppSettings } from '../../../../shared/settings/app-settings.ts';
import type { VodInfo } from '../../../../shared/vods/vod-info.ts';
import { useStore } from '../../../stores/store.ts';
import { useGrowingSearch, useSearch } from '../../highlights/follow/use-search.ts';
import { useWanted } from '../../highlights/follow/use-wanted.ts';
import { usePassedOver } from '../../highlights/note/use-passed-over.ts';
import { useMarking } from '../moments/use-marking.ts';
import type { VodMoment } from '../moments/vod-moment.ts';
import type { VodMoments } from '../moments/vod-moments.ts';
import type { VodPlayer } from '../playback/vod-player.ts';
import type { VodVisit } from '../visit/vod-visit.ts';
import { reviewOf } from './review.ts';
import { useClipping } from './use-clipping.ts';
import { useFound } from './use-found.ts';
import { useHighlightCaptions } from './use-highlight-captions.ts';
import { usePassingOver } from './use-passing-over.ts';
import { type SideTab, useReview } from './use-review.ts';

interface HighlightsOfVod {
  readonly vodId: VodId;
  readonly info: VodInfo;
  readonly player: VodPlayer;
  readonly vodMoments: VodMoments;
  /** Those that show. */
  readonly moments: readonly VodMoment[];
  readonly visit: VodVisit;
  readonly settings: AppSettings | null;
  /** The clip length. */
  readonly seconds: number;
  readonly onTab: (tab: SideTab) => void;
}

export const searchKeyOf = ({ key }: VodInfo): HighlightsKey => highlightsKey(key) ?? (key as string as HighlightsKey);

/** The marks of the user and the highlights of the VOD: each may become the other. */
export function useHighlights({ info, seconds, ...vod }: HighlightsOfVod) {
  const { vodId, player, vodMoments, visit, settings } = vod;
  const searchKey = searchKeyOf(info);
  const search = useSearch(vodId, searchKey, () => player.state.current().duration);
  useGrowingSearch(search, useStore(player.state).duration);
  const [kept] = useState(() => reviewOf(info.key));
  const passedOver = usePassedOver(info.key);
  const found = useFound(search, passedOver.times, kept);
  const captions = useHighlightCaptions({ vodId, searchKey, found, kept, moments: vod.moments, settings });
  const marking = useMarking({
    ...{ player, vodMoments, visit, seconds },
    titleUnder: captions.titleUnder,
    onMarked: () => vod.onTab('moments'),
  });
  const reviewing = { ...vod, marking, found, kept, captions };
  const review = useReview(reviewing);
  const clipping = useClipping({ ...reviewing, review, goesOn: settings?.highlightNextAfterClip ?? true });
  const passing = usePassingOver({ vodId, found, passedOver, review, clipping });

  const onWanted = useWanted(vodId, search, found?.list.all ?? null, review.opened?.highlight ?? null);
  return { search, found, captions, marking, review, clipping, passing, onWanted };
}
