const SCREENS = ['home', 'viewer', 'library', 'editor', 'queue', 'settings', 'socials'];
/** The shortest long task that counts. */
const HITCH_MS = 100;
const SEND_EVERY_MS = 15_000;

interface Stall {
  screen: string;
  ms: number;
}

/** The screen that an address names. Unlike the router it still knows the library. */
export function screenOf(address: string): string {
  const hash = address.includes('#') ? address.slice(address.indexOf('#') + 1) : '';
  const name = hash.replace(/^\//, '').split(/[/?]/)[0] ?? '';
  return SCREENS.includes(name) ? name : 'home';
}

/** Measures how smoothly the screens run, where the browser offers it. */
export function watchStalls() {
  if (!PerformanceObserver.supportedEntryTypes.includes('longtask')) return;
  let pending: Stall[] = [];
  new PerformanceObserver((list) => {
    for (const { duration } of list.getEntries()) {
      if (duration >= HITCH_MS) pending.push({ screen: screenOf(location.href), ms: Math.round(duration) });
    }
  }).observe({ type: 'longtask', buffered: true });
  setInterval(() => {
    if (!pending.length) return;
    const stalls = pending;
    pending = [];
    strovia.reportStalls(stalls).catch(() => {});
  }, SEND_EVERY_MS);
}
