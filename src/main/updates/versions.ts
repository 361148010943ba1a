const partsOf = (version: string) => (/^\d+\.\d+\.\d+$/.test(version) ? version.split('.').map(Number) : null);

/** Above 0 when `a` is newer; null unless both are three numbers. */
export function compareVersions(a: string, b: string): number | null {
  const [left, right] = [partsOf(a), partsOf(b)];
  if (!left || !right) return null;
  return left.map((part, place) => part - (right[place] ?? 0)).find((difference) => difference !== 0) ?? 0;
}

export const isNewer = (a: string, b: string) => (compareVersions(a, b) ?? 0) > 0;

/** What the feed offers, and the oldest version that may still be used. */
interface Offer {
  readonly version: string;
  readonly requiredVersion?: string | undefined;
}

/** Whether the running version may no longer be used, and the offered one may. */
export function requiresUpdate(running: string, { version, requiredVersion }: Offer): boolean {
  if (requiredVersion === undefined) return false;
  return isNewer(version, running) && isNewer(requiredVersion, running) && !isNewer(requiredVersion, version);
}
