/*
 * Fetches JSON through the shell's browser instead of Node's own fetch. askSitesThrough has to
 * hand over the shell first, or askInBrowser throws.
 */
import type { Shell } from '../../../platform/shell.ts';
import { SiteRefusal } from './ask-site.ts';

const LIMIT_MS = 10_000;
const MAX_BYTES = 10_000_000;

type Requests = Pick<Shell, 'requestInBrowser'>;
let browser: Requests | null = null;

/** Called once the shell stands. */
export function askSitesThrough(shell: Requests) {
  browser = shell;
}

/** Asks a site for JSON as its own page would. */
export async function askInBrowser(address: string, limitMs = LIMIT_MS): Promise<unknown> {
  if (!browser) throw new Error('no window is open');
  // Losing the race ends only the wait, not the request. The unref'd timer doesn't keep the
  // process running.
  const limit = new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error(`${new URL(address).host} timed out`)), limitMs).unref();
  });
  const { status, body } = await Promise.race([browser.requestInBrowser(address, MAX_BYTES), limit]);
  // The status travels with the error, so that kickChannel can tell a 404 from other refusals.
  if (status !== 200) throw new SiteRefusal('HTTP', status);
  return JSON.parse(body.toString());
}
