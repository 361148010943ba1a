import { useState } from 'react';
import type { VodKey } from '../../../../shared/links/vod-ids.ts';
import { loadPassedOver, type PassedOver, passedIn, passOver, putBack, storePassedOver } from './passed-over.ts';

/** Which moments of a VOD were passed over, and what changes that. */
export function usePassedOver(key: VodKey) {
  const [{ passed }, setKept] = useState(() => ({ passed: loadPassedOver(), isStored: true }));
  const change = (next: (passed: PassedOver) => PassedOver) =>
    setKept((kept) => {
      // Another screen may have stored more, unless nothing can be stored.
      const changed = next(kept.isStored ? loadPassedOver() : kept.passed);
      return { passed: changed, isStored: storePassedOver(changed) };
    });
  return {
    times: passedIn(passed, key),
    pass: (time: number) => change((latest) => passOver(latest, key, time, Date.now())),
    back: (time: number) => change((latest) => putBack(latest, key, time, Date.now())),
  };
}
