import { accessSync, constants } from 'node:fs';
import { dirname } from 'node:path';

/** Why a Mac copy of the application can't be replaced where it lies. */
export type BundleProblem = 'not-a-bundle' | 'translocated' | 'read-only' | 'needs-admin';

/** The ".app" folder around an executable. */
export const macBundlePath = (executable: string) =>
  /^(.*\.app)\/Contents\/MacOS\/[^/]+$/.exec(executable)?.[1] ?? null;

export function macBundleProblem(executable: string, errorOf = writeErrorCode): BundleProblem | null {
  const bundle = macBundlePath(executable);
  if (!bundle) return 'not-a-bundle';
  // The system runs what was just downloaded from a place of its own.
  if (bundle.includes('/AppTranslocation/')) return 'translocated';
  for (const path of [bundle, dirname(bundle)]) {
    const code = errorOf(path);
    if (code === 'EROFS') return 'read-only';
    if (code === 'EACCES' || code === 'EPERM') return 'needs-admin';
  }
  return null;
}

/** Why a path can't be written to; null when it can. */
export function writeErrorCode(path: string): string | null {
  try {
    accessSync(path, constants.W_OK);
    return null;
  } catch (error) {
    return (error as NodeJS.ErrnoException).code ?? 'unknown';
  }
}
