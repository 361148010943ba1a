import { bodyUpTo } from '../../core/body-up-to.ts';
import { OVERLAY_LINK_USER_AGENT } from './site-keys.ts';

const ANSWER_MS = 15_000;
const MOST_REDIRECTS = 10;
const PAGE_MAX_BYTES = 10_000_000;

interface Cookie {
  /** Of the host that set it, or one above that. */
  readonly domain: string;
  readonly name: string;
  readonly value: string;
}

/** What the sites set, for as long as Strovia runs; nothing of it is written down. */
let cookies: Cookie[] = [];

const cookiesFor = (host: string) => cookies.filter(({ domain }) => host === domain || host.endsWith(`.${domain}`));

export const cookieOf = (address: string, name: string): string | undefined =>
  cookiesFor(new URL(address).hostname).findLast((cookie) => cookie.name === name)?.value;

export function setCookie(address: string, name: string, value: string, asked = '') {
  const host = new URL(address).hostname;
  const wider = asked.replace(/^\./, '').toLowerCase();
  const domain = wider.includes('.') && host.endsWith(`.${wider}`) ? wider : host;
  cookies = [...cookies.filter((other) => other.name !== name || other.domain !== domain), { domain, name, value }];
}

function takeCookies(address: string, { headers }: Response) {
  for (const line of headers.getSetCookie()) {
    const [, name, value = ''] = /^\s*([^=;\s]+)=([^;]*)/.exec(line) ?? [];
    if (name) setCookie(address, name, value.trim(), /;\s*domain=([^;\s]+)/i.exec(line)?.[1]);
  }
}

interface Request {
  method?: 'GET' | 'HEAD' | 'POST';
  headers?: Readonly<Record<string, string>>;
  body?: URLSearchParams;
  /** Ends the way through redirects at an address that says enough. */
  isThere?: (address: string) => boolean;
}

/** Asks a site with the cookies that it set before, also those of answers that led elsewhere. */
export async function overlayLinkFetch(address: string, { isThere, headers, ...request }: Request = {}) {
  const signal = AbortSignal.timeout(ANSWER_MS);
  let at = address;
  for (let hop = 0; hop <= MOST_REDIRECTS; hop += 1) {
    const cookie = cookiesFor(new URL(at).hostname).map(({ name, value }) => `${name}=${value}`);
    const answer = await fetch(at, {
      ...request,
      headers: { 'User-Agent': OVERLAY_LINK_USER_AGENT, ...headers, ...(cookie[0] && { Cookie: cookie.join('; ') }) },
      redirect: 'manual',
      signal,
    });
    takeCookies(at, answer);
    const next = answer.headers.get('location');
    const leads = answer.status >= 300 && answer.status < 400 && next && URL.canParse(next, at);
    if (!leads || request.method === 'POST') return { answer, address: at };
    await answer.body?.cancel();
    at = new URL(next, at).href;
    if (isThere?.(at)) return { answer, address: at };
    if (!/^https?:/.test(at)) break;
  }
  throw new Error(`${new URL(address).hostname} leads round in circles`);
}

/** The text of an answer, whatever its status. */
export async function askForText(address: string, request?: Request): Promise<string> {
  const { answer } = await overlayLinkFetch(address, request);
  const body = await bodyUpTo(PAGE_MAX_BYTES, answer);
  if (!body) throw new Error(`${new URL(address).hostname} answered with more than a page`);
  return body.toString();
}
