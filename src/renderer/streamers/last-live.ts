/*
 * Puts into words what a streamer is doing or how long ago they were live. The time text is built
 * first and then set into a sentence, and null means that there is nothing to say.
 */
import type { Streamer } from '../../shared/accounts/accounts-document.ts';
import type { LiveStatus } from '../../shared/live/live-status.ts';
import { TELLS_STATUS } from '../../shared/live/telling-sites.ts';
import type { Translator } from '../../shared/words/translator.ts';
import { formatMessages } from '../frame/format-messages.ts';
import { commonMessages } from '../words/common-messages.ts';
import { streamMessages } from '../words/stream-messages.ts';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/**
 * Longest first, because the search takes the first unit that fits into the time passed.
 */
const UNITS: readonly (readonly [Intl.RelativeTimeFormatUnit, number])[] = [
  ['year', 365 * DAY],
  ['month', 30 * DAY],
  ['week', 7 * DAY],
  ['day', DAY],
  ['hour', HOUR],
  ['minute', MINUTE],
];

/** "yesterday", "3 hours ago": how long a time lies back. */
export function lastLiveText(time: number | null | undefined, now: number, t: Translator): string | null {
  // A time of 0 counts as unknown, just like null.
  if (!time) return null;
  const passed = now - time;
  // 30 hours fit a day but not a week: floor(30 / 24) is 1, and -1 day reads "yesterday". Under a
  // minute, or with a time in the future, no unit fits.
  const [unit, ms] = UNITS.find(([, length]) => passed >= length) ?? [];
  if (!unit || !ms) return t(formatMessages.justNow);
  return new Intl.RelativeTimeFormat(t.language, { numeric: 'auto' }).format(-Math.floor(passed / ms), unit);
}

/** What a live streamer does, or when an offline one was last live. */
export function aboutStreamer({ platform }: Streamer, status: LiveStatus | undefined, now: number, t: Translator) {
  if (status?.live) return status.category;
  if (!status && TELLS_STATUS[platform]) return t(commonMessages.checking);
  const time = lastLiveText(status?.lastLiveAt, now, t);
  return time && t(streamMessages.lastLive, { time });
}
