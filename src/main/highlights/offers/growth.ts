import type { HighlightList } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsVod } from '../job/highlights-vod.ts';

/** So many more seconds make a new search worth while: of a broadcast that goes on, and of one that has ended. */
const GROWTH = { going: 1200, ended: 300 };

const hasGrown = ({ seconds, growing }: HighlightsVod, list: HighlightList) =>
  !growing || seconds - list.seconds >= GROWTH.going;

const isFree = ({ finder }: HighlightList) => finder === 'audience';

/** The list was made while the broadcast went on, and there is more by now. */
export const grewSinceList = (vod: HighlightsVod, list: HighlightList) =>
  !isFree(list) && list.growing === true && hasGrown(vod, list);

export const freeListGrew = (vod: HighlightsVod, list: HighlightList) =>
  isFree(list) && list.growing === true && hasGrown(vod, list);

/** So much more that the user is asked first. */
export const grewEnough = ({ seconds, growing }: HighlightsVod, list: HighlightList) =>
  !isFree(list) && seconds - list.seconds >= (growing ? GROWTH.going : GROWTH.ended);
