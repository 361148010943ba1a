import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';

const NAME = 'tests-';

/**
 * Tests take a folder of their own for the system's temporary one, and what they leave there goes with it. The data of
 * the user who runs them is none of their business either.
 */
export default function ownTemp() {
  // The tests of modules and those of the whole application share it.
  if (basename(tmpdir()).startsWith(NAME)) return;
  const folder = mkdtempSync(join(tmpdir(), NAME));
  process.env.TMPDIR = folder;
  process.env.STROVIA_USER_DATA = join(folder, 'user-data');
  return () => rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
}
