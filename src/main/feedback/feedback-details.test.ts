/*
 * Compares the finished report with one set of facts, which the later tests vary in a single
 * point. The values are chosen to need work: spaces around the processor, a fractional refresh
 * rate, and a signed-out user with an empty log, whose labels must be missing.
 */
import { expect, test } from 'vitest';
import { type FeedbackFacts, formatFeedbackDetails } from './feedback-details.ts';

const area = { x: 0, y: 0, width: 2560, height: 1440 };
const facts: FeedbackFacts = {
  version: '0.4.0',
  commit: '12ab34cd',
  shipped: false,
  machine: {
    platform: 'linux',
    osName: 'Debian 12',
    totalMemoryBytes: 16_000_000_000,
    gpuVendors: ['intel', 'nvidia'],
    gpuDevices: [],
    avx2: true,
    cpuThreads: 8,
    defaultOutputFolder: '/videos',
  },
  kernel: '6.1.0',
  architecture: 'x64',
  processor: ' Fast One ',
  gpu: 'GeForce',
  window: { bounds: { ...area, width: 1440, height: 900 }, state: 'maximized', maximized: true },
  display: { bounds: area, workArea: area, scale: 1.5, primary: true },
  refreshHz: 143.9,
  language: 'de',
  settings: { language: 'auto', theme: 'mono', encoder: 'auto' },
  encoders: { state: 'not-measured' },
  signIn: { state: 'signed-out' },
  activity: [],
};

test('tells what a report needs to be understood', () => {
  expect(formatFeedbackDetails(facts)).toEqual({
    Strovia: '0.4.0 (12ab34cd), development run',
    System: 'Debian 12 6.1.0 (x64)',
    Processor: 'Fast One, 8 threads',
    Memory: '16 GB',
    'Graphics card': 'GeForce (present: intel, nvidia)',
    Display: '2560×1440 at 1.5×, 144 Hz',
    Window: '1440×900, maximised',
    Language: "de (the computer's)",
    Theme: 'mono',
    Encoder: 'Automatic, not measured',
  });
});

test('names the fastest encoder beside the chosen one, once that is known', () => {
  // The hardware encoder takes 1 second against 2, so it is the fastest although libx264 is
  // chosen.
  const results = { libx264: { ok: true, seconds: 2 }, h264_nvenc: { ok: true, seconds: 1 } } as const;
  const measurements = { version: 1, fingerprint: '', measuredAt: '', clipSeconds: 5, results } as const;
  const settings = { ...facts.settings, encoder: 'libx264' } as const;
  const encoderWith = (encoders: FeedbackFacts['encoders']) =>
    formatFeedbackDetails({ ...facts, settings, encoders }).Encoder;
  expect(encoderWith({ state: 'done', measurements })).toBe('libx264 (fastest here: h264_nvenc)');
  // Measurements that are still running name no winner, even if results are there.
  expect(encoderWith({ state: 'measuring', measurements })).toBe('libx264');
});

test('brings the newest lines of the log that fit, each cut to size', () => {
  const activity = Array.from({ length: 20 }, (_, number) => `${number} `.padEnd(number === 19 ? 301 : 300, '.'));
  const lines = formatFeedbackDetails({ ...facts, activity })['Recent activity']?.split('\n') ?? [];
  // Six lines with a line break each count 6 × 301 = 1806 characters; a seventh would make 2107,
  // which is over the limit.
  expect(lines.map((line) => Number.parseInt(line, 10))).toEqual([14, 15, 16, 17, 18, 19]);
  // "19 " and 296 dots are 299 characters, and the ellipsis makes 300.
  expect(lines.at(-1)).toMatch(/^19 \.{296}…$/);
});
