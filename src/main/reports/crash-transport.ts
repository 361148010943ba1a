import type { CrashEvent } from './crash-event.ts';
import { crashAddresses } from './report-addresses.ts';

const REQUEST_LIMIT = 10_000;
const QUIET = 60;

/** The service has asked for silence until then. */
let quietUntil = 0;

/** Sends an event to the first address that can take it, and answers whether it did. */
export async function sendCrashEvent(event: CrashEvent): Promise<boolean> {
  const body = [{ event_id: event.event_id, sent_at: new Date().toISOString() }, { type: 'event' }, event]
    .map((part) => JSON.stringify(part))
    .join('\n');
  if (Date.now() < quietUntil) return false;
  const answer = await firstAnswer(body);
  if (answer?.status === 429) quietUntil = Date.now() + 1000 * (Number(answer.headers.get('retry-after')) || QUIET);
  return answer?.ok ?? false;
}

/** An overloaded, broken or unreachable relay is passed by; its refusal counts. */
async function firstAnswer(body: string): Promise<Response | undefined> {
  let answer: Response | undefined;
  for (const address of crashAddresses()) {
    answer = await post(address, body);
    if (answer && answer.status !== 429 && answer.status < 500) break;
  }
  return answer;
}

async function post(address: string, body: string): Promise<Response | undefined> {
  try {
    const headers = { 'content-type': 'application/x-sentry-envelope' };
    const signal = AbortSignal.timeout(REQUEST_LIMIT);
    const answer = await fetch(address, { method: 'POST', headers, body, signal });
    await answer.body?.cancel();
    return answer;
  } catch {
    return undefined;
  }
}
