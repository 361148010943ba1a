import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { reducedMotionWanted } from './reduced-motion.ts';

test('reads the wish from the settings of the desktop', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'motion-'));
  vi.stubEnv('PATH', folder);
  expect(await reducedMotionWanted()).toBe(false);
  for (const animations of [true, false]) {
    writeFileSync(join(folder, 'gsettings'), `#!/bin/sh\necho ${animations}\n`, { mode: 0o755 });
    expect(await reducedMotionWanted()).toBe(!animations);
  }
  vi.unstubAllEnvs();
});
