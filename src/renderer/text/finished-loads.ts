import { storeOf, useStore } from '../stores/store.ts';

const finished = storeOf(0);
let isFollowed = false;

/** How often fonts and emoji have finished loading: what was measured or drawn before may be wrong since. */
export function finishedLoads(): number {
  if (!isFollowed) document.fonts.addEventListener('loadingdone', countLoad);
  isFollowed = true;
  return finished.current();
}

/** For what was worked out from measures outside of a drawing. */
export const followLoads = finished.subscribe;

/** For whoever goes on with a font as soon as it is there: the page's own event comes a little later. */
export const countLoad = () => finished.emit(finished.current() + 1);

export const useFinishedLoads = () => useStore({ ...finished, current: finishedLoads });
