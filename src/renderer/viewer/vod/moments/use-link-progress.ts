import { useEffect, useState } from 'react';

/** How far the clip is that is being got, in percent; another clip begins at 0. */
export function useLinkProgress(getting: number): number {
  const [progress, setProgress] = useState({ getting, percent: 0 });
  useEffect(() => strovia.onLinkProgress((percent) => setProgress({ getting, percent })), [getting]);
  return progress.getting === getting ? Math.round(progress.percent) : 0;
}
