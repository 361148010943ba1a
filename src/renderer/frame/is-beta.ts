/** Versions below 1 are betas. */
export function isBeta(version: string): boolean {
  const major = Number(version.split('.', 1)[0]);
  return Number.isFinite(major) && major < 1;
}
