import { afterEach, expect, test, vi } from 'vitest';

const startWith = (stored: Record<string, string>) => {
  const kept = new Map(Object.entries(stored));
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  vi.resetModules();
  return import('./volume-level.ts').then((module) => ({ ...module, kept }));
};
afterEach(() => vi.unstubAllGlobals());

test.each([
  [{}, 1],
  [{ 'strovia.viewer.level': '0.4' }, 0.4],
  [
    { 'strovia.viewer.level': '7', 'strovia.viewer.volume': '{"a":0.5,"b":0.8}', 'strovia.viewer.vodVolume': '0.3' },
    0.3,
  ],
  [{ 'strovia.viewer.level': '{', 'strovia.viewer.volume': '{"a":0,"b":"loud"}' }, 1],
])('begins with what %o holds', async (stored, level) => {
  expect((await startWith(stored)).getLevel()).toBe(level);
});

test('is stored clamped, and only when it changes', async () => {
  const { setLevel, stepLevel, getLevel, kept } = await startWith({ 'strovia.viewer.level': '1' });
  kept.clear();
  setLevel(1.2);
  expect(kept.size).toBe(0);
  stepLevel(-1);
  expect([getLevel(), kept.get('strovia.viewer.level')]).toEqual([0.95, '0.95']);
});
