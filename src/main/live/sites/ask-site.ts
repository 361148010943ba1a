import { bodyUpTo } from '../../core/body-up-to.ts';

const LIMIT_MS = 10_000;
const MAX_BYTES = 10_000_000;
const JSON_BODY = { 'Content-Type': 'application/json' };

/** A site that answered, though not what it was asked for. */
export class SiteRefusal extends Error {
  readonly status: number;

  constructor(name: string, status: number) {
    super(`${name} ${status}`);
    this.status = status;
  }
}

interface SiteRequest {
  readonly headers?: Readonly<Record<string, string>>;
  /** Makes it a POST. */
  readonly body?: unknown;
  readonly limitMs?: number;
  /** How a refusal is told: "Helix 401". */
  readonly name?: string;
}

/** Asks a site for JSON. */
export async function askSite(address: string, request: SiteRequest = {}): Promise<unknown> {
  const { headers = {}, body, limitMs = LIMIT_MS, name = 'HTTP' } = request;
  const answer = await fetch(address, {
    headers: { Accept: 'application/json', ...(body !== undefined && JSON_BODY), ...headers },
    ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
    signal: AbortSignal.timeout(limitMs),
  });
  if (!answer.ok) {
    answer.body?.cancel().catch(() => {});
    throw new SiteRefusal(name, answer.status);
  }
  const bytes = await bodyUpTo(MAX_BYTES, answer);
  if (!bytes) throw new Error(`${name}: an answer of more than ${MAX_BYTES} bytes`);
  return JSON.parse(bytes.toString());
}
