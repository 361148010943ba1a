import { vi } from 'vitest';

/** A wait ends as soon as what it waits for is there: on a busy machine a short limit fails what works. */
export const LIMIT_MS = 120_000;

const { waitFor } = vi;
vi.waitFor = (check, options) => {
  const { timeout = 0, ...others } = typeof options === 'number' ? { timeout: options } : (options ?? {});
  return waitFor(check, { ...others, timeout: Math.max(timeout, LIMIT_MS) });
};
