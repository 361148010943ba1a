import { setTimeout as sleep } from 'node:timers/promises';
import { bodyUpTo } from '../../core/body-up-to.ts';
import { BROWSER_USER_AGENT } from '../../core/browser-user-agent.ts';
import { SiteBusyError, SiteError, SiteUnreachableError } from './site-errors.ts';
import { pacerFor } from './site-pacer.ts';

const ATTEMPT_LIMIT_MS = 60_000;
const RETRY_WAITS_MS = [2000, 5000, 15_000];
const HURRIED_WAITS_MS = [1000];
/** Only YouTube's media hosts say 401 and mean "later". */
const UNAUTHORIZED_PAUSES_MS = [2000, 5000, 15_000];
/** Ten seconds of the best picture are a fifth of it. */
const MOST_BYTES = 128 * 1024 * 1024;

export interface SiteFetch {
  readonly signal: AbortSignal;
  /** As the log calls it: "a segment". */
  readonly what: string;
  readonly mostBytes?: number;
  /** Somebody waits who should soon hear that the site can't be reached. */
  readonly isHurried?: boolean;
}

/** Fetches something whole. It tries again when the site can't be reached, and not when it refuses. */
export async function fetchFromSite(address: string, request: SiteFetch): Promise<Buffer> {
  const { signal, what, mostBytes = MOST_BYTES, isHurried = false } = request;
  const pacer = pacerFor(address);
  const pauses = UNAUTHORIZED_PAUSES_MS.values();
  const waits = (isHurried ? HURRIED_WAITS_MS : RETRY_WAITS_MS).values();
  for (;;) {
    await pacer?.turn(signal);
    let failure: unknown;
    try {
      signal.throwIfAborted();
      const answer = await fetch(address, {
        headers: { 'User-Agent': BROWSER_USER_AGENT },
        signal: AbortSignal.any([signal, AbortSignal.timeout(ATTEMPT_LIMIT_MS)]),
      });
      if (answer.ok) {
        const body = await bodyUpTo(mostBytes, answer);
        if (!body) throw new SiteError(`${what} has more than ${mostBytes} bytes`);
        return body;
      }
      answer.body?.cancel().catch(() => {});
      const { status } = answer;
      if (status === 429) throw new SiteBusyError(`the site said too many requests to ${what}`);
      if (status === 401 && pacer) {
        const { value: pause } = pauses.next();
        if (pause === undefined) throw new SiteBusyError(`the site answered 401 to ${what} 4 times in a row`);
        pacer.pause(pause);
        continue;
      }
      if (status < 500) throw new SiteError(`the site answered ${status} to ${what}`, status);
      failure = new Error(`the site answered ${status}`);
    } catch (error) {
      signal.throwIfAborted();
      if (error instanceof SiteError || error instanceof SiteBusyError) throw error;
      failure = error;
    }
    const { value: wait } = waits.next();
    if (wait === undefined) {
      throw new SiteUnreachableError(`the site couldn't be reached for ${what}`, { cause: failure });
    }
    await sleep(wait, undefined, { signal });
  }
}
