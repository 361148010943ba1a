import { isSameMoment } from '../found-list.ts';

/** The highlights that the user has passed over, by their moments. They stay hidden on this computer. */

const KEY = 'strovia.viewer.notClips';
const VERSION = 1;
const VODS_MOST = 100;
const TIMES_MOST = 500;

interface PassedVod {
  readonly key: string;
  /** When it was changed last, in ms since 1970. */
  readonly at: number;
  /** Seconds into the VOD. */
  readonly times: readonly number[];
}
/** The VOD that was changed last comes first. */
export type PassedOver = readonly PassedVod[];

const isTime = (value: unknown): value is number => typeof value === 'number' && value >= 0;

export function parsePassedOver(raw: unknown): PassedOver {
  const { version, vods } = (raw ?? {}) as { version?: unknown; vods?: unknown };
  if (version !== VERSION || !Array.isArray(vods)) return [];
  return vods
    .flatMap((vod: Partial<Record<keyof PassedVod, unknown>> | null) => {
      const { key, at, times } = vod ?? {};
      return typeof key === 'string' && typeof at === 'number' && Array.isArray(times)
        ? [{ key, at, times: times.filter(isTime).slice(0, TIMES_MOST) }]
        : [];
    })
    .slice(0, VODS_MOST);
}

/** Always the same, so that whoever remembers by it does. */
const NONE: readonly number[] = [];

export const passedIn = (passed: PassedOver, key: string): readonly number[] =>
  passed.find((vod) => vod.key === key)?.times ?? NONE;

function withTimes(passed: PassedOver, key: string, times: readonly number[], now: number): PassedOver {
  const others = passed.filter((vod) => vod.key !== key);
  return times.length ? [{ key, at: now, times: times.slice(-TIMES_MOST) }, ...others].slice(0, VODS_MOST) : others;
}

export function passOver(passed: PassedOver, key: string, time: number, now: number): PassedOver {
  const times = passedIn(passed, key);
  const isKnown = times.some((known) => isSameMoment(known, time));
  return withTimes(passed, key, isKnown ? times : [...times, time], now);
}

export const putBack = (passed: PassedOver, key: string, time: number, now: number): PassedOver =>
  withTimes(
    passed,
    key,
    passedIn(passed, key).filter((known) => !isSameMoment(known, time)),
    now,
  );

export function loadPassedOver(): PassedOver {
  try {
    return parsePassedOver(JSON.parse(localStorage.getItem(KEY) ?? 'null'));
  } catch {
    return [];
  }
}

/** Answers whether they could be stored. */
export function storePassedOver(vods: PassedOver): boolean {
  try {
    localStorage.setItem(KEY, JSON.stringify({ version: VERSION, vods }));
    return true;
  } catch {
    return false;
  }
}
