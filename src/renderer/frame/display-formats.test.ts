/*
 * Checks the formats at the values where their output changes shape: just below and at a minute,
 * an hour, a day or a megabyte, and below zero. The table calls the formatters while it is being
 * built, so an exception in one stops the whole file and not a single case.
 */
import { expect, test } from 'vitest';
import { translator } from '../../shared/words/translator.ts';
import {
  formatAgo,
  formatBytes,
  formatClock,
  formatHoursMinutes,
  formatPosition,
  formatSeconds,
  formatTime,
  formatUptime,
  formatViewerCount,
} from './display-formats.ts';

const t = translator('en');
/**
 * Months count from 0, so 4 is May. Dates are shown in the local time zone; noon UTC keeps the
 * expected day the same from UTC-12 to UTC+11.
 */
const now = Date.UTC(2026, 4, 20, 12);
const before = (seconds: number) => now - seconds * 1000;

test.each([
  [formatHoursMinutes(45, t), '45m'],
  [formatHoursMinutes(60, t), '1h'],
  [formatHoursMinutes(61.5, t), '1h 1m'],
  [formatUptime(3_600_000, t), '1h 0m'],
  [formatSeconds(59.4, t), '59s'],
  [formatSeconds(59.5, t), '1m 0s'],
  [formatClock(59.5), '01:00'],
  [formatClock(6000), '100:00'],
  [formatPosition(3725.9), '1:02:05'],
  [formatPosition(2229.9999997), '37:10'],
  [formatPosition(-5), '0:00'],
  [formatTime(59.96), '1:00.0'],
  [formatTime(-3), '0:00.0'],
  [formatTime(3725), '1:02:05.0'],
  [formatAgo(before(59), now, t), 'just now'],
  [formatAgo(before(60), now, t), '1 min ago'],
  [formatAgo(before(86_399), now, t), '23 h ago'],
  [formatAgo(before(86_400), now, translator('de')), '19.5.2026'],
  [formatBytes(0, 'en'), '1 KB'],
  [formatBytes(999_999, 'en'), '1000 KB'],
  [formatBytes(1_000_000, 'fr'), '1,0 Mo'],
  [formatBytes(2_500_000_000, 'en'), '2.5 GB'],
  [formatViewerCount(61_200, 'en'), '61.2K'],
])('%s', (shown, expected) => {
  expect(shown).toBe(expected);
});
