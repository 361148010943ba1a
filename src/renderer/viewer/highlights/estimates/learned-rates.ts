/** How fast earlier searches went on this computer. It is kept on the page: nobody else needs it. */

const VERSION = 1;
const KEPT = 5;
const KEYS = {
  /** Seconds for each hour of a VOD. */
  finding: 'strovia.viewer.highlights',
  /** Seconds for each caption. */
  captions: 'strovia.viewer.highlightCaptions',
} as const;
type RateKind = keyof typeof KEYS;
export type LearnedRates = Readonly<Record<RateKind, readonly number[]>>;

const isRate = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value) && value > 0;

export function parseRates(raw: unknown): readonly number[] {
  const { version, rates } = (raw ?? {}) as { version?: unknown; rates?: unknown };
  return version === VERSION && Array.isArray(rates) ? rates.filter(isRate).slice(-KEPT) : [];
}

function ratesOf(kind: RateKind): readonly number[] {
  try {
    return parseRates(JSON.parse(localStorage.getItem(KEYS[kind]) ?? 'null'));
  } catch {
    return [];
  }
}

/** Read anew each time: another screen may have learned more. */
export const loadRates = (): LearnedRates => ({ finding: ratesOf('finding'), captions: ratesOf('captions') });

/** null teaches nothing. */
export function keepRate(kind: RateKind, rate: number | null) {
  if (!isRate(rate)) return;
  const rates = [...ratesOf(kind), rate].slice(-KEPT);
  try {
    localStorage.setItem(KEYS[kind], JSON.stringify({ version: VERSION, rates }));
  } catch {
    // The next estimate is as good as the last one.
  }
}

/** The middle one; null where nothing was learned. */
export function learnedRate(rates: readonly number[]): number | null {
  const sorted = rates.filter(isRate).sort((one, other) => one - other);
  const [low, high] = [sorted[Math.ceil(sorted.length / 2) - 1], sorted[Math.floor(sorted.length / 2)]];
  return low === undefined || high === undefined ? null : (low + high) / 2;
}
