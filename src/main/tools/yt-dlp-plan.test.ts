/*
 * Checks planYtDlpUpdate as a pure function: a stored state, a list's release and a stubbed set of
 * installed builds go in, and the exact plan comes out. Null means that nothing needs to change,
 * and a plan without a download means that only the state moves.
 */
import { expect, test } from 'vitest';
import { planYtDlpUpdate } from './yt-dlp-plan.ts';

const file = { file: 'yt-dlp_linux', bytes: 1, sha256: '0'.repeat(64) };
const of = (current: string | null, previous: string | null = null) => ({ version: 1, current, previous }) as const;
/**
 * The third extends the second by a suffix, so it compares as the greater text and counts as
 * newer.
 */
const [first, second, third] = ['2026.01.01', '2026.02.01', '2026.02.01.1'];

test.each([
  ['a first newer build', of(null), second, [], { state: of(second), download: file }],
  ['a newer build', of(second, first), third, [second, first], { state: of(third, second), download: file }],
  ['the current build', of(second, first), second, [second], null],
  [
    'the current build, whose file has gone',
    of(second, first),
    second,
    [],
    { state: of(second, first), download: file },
  ],
  ['an installed newer build', of(first), second, [first, second], { state: of(second, first) }],
  ['an installed older build', of(second, first), first, [first, second], { state: of(first) }],
  ['the build that came with the application', of(second, first), '2025.12.01', [second], { state: of(null) }],
  ['that build, while it runs', of(null), '2025.12.01', [], null],
])('a list that names %s', (_, state, version, installed, plan) => {
  const isInstalled = (build: string) => installed.includes(build);
  const builds = { shipped: '2025.12.01', isInstalled, platform: 'linux-x64' };
  expect(planYtDlpUpdate(state, { version, files: { 'linux-x64': file } }, builds)).toEqual(plan);
});

test('without a file for this system, only a step back counts', () => {
  const builds = { shipped: null, isInstalled: () => false, platform: 'linux-arm64' };
  const release = (version: string) => ({ version, files: { 'linux-x64': file } });
  // Going from 2026.02.01 back to 2026.01.01 without a file for linux-arm64 falls back to the
  // build that came with the application. The newer third version gives no reason to leave the
  // working one.
  expect(planYtDlpUpdate(of(second, first), release(first), builds)).toEqual({ state: of(null) });
  expect(planYtDlpUpdate(of(second, first), release(third), builds)).toBeNull();
  expect(planYtDlpUpdate(of(null), release(third), builds)).toBeNull();
});
