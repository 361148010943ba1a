import { type MeasuredScreen, measuredScreen } from '../../shared/reports/screens.ts';

/** The shortest long task that counts. */
const HITCH_MS = 100;
const SEND_EVERY_MS = 15_000;

interface Stall {
  screen: MeasuredScreen;
  ms: number;
}

/** Measures how smoothly the screens run, where the browser offers it. */
export function watchStalls() {
  if (!PerformanceObserver.supportedEntryTypes.includes('longtask')) return;
  let pending: Stall[] = [];
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) {
      if (duration >= HITCH_MS) pending.push({ screen: measuredScreen(location.href), ms: Math.round(duration) });
    }
  }).observe({ type: 'longtask', buffered: true });
  setInterval(() => {
    if (!pending.length) return;
    const stalls = pending;
    pending = [];
    strovia.reportStalls(stalls).catch(() => {});
  }, SEND_EVERY_MS);
}
