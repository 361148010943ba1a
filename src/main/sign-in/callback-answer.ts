import { cleanUsername } from '../../shared/sign-in/username.ts';

export interface CallbackError {
  readonly kind: 'error';
  readonly code: string;
  /** Who has the login that was to be linked. */
  readonly owner?: string;
  /** A ticket for moving that login here, or "only_login" when it is all that its account has. */
  readonly move?: string;
}
/** What the browser brings back from the service. */
export type CallbackAnswer =
  CallbackError | { readonly kind: 'linked' } | { readonly kind: 'code'; readonly code: string };

const MOVE = /^([\w-]{43}|only_login)$/;

/** null for a request that is not the awaited answer. */
export function readCallback(address: string, state: string): CallbackAnswer | null {
  const base = 'http://127.0.0.1';
  if (!URL.canParse(address, base)) return null;
  const { pathname, searchParams } = new URL(address, base);
  if (pathname !== '/callback' || searchParams.get('state') !== state) return null;

  const error = searchParams.get('error');
  if (error) {
    const owner = cleanUsername(searchParams.get('owner'));
    const move = searchParams.get('move') ?? '';
    return { kind: 'error', code: error, ...(owner && { owner }), ...(MOVE.test(move) && { move }) };
  }
  if (searchParams.get('linked') === '1') return { kind: 'linked' };
  const code = searchParams.get('code');
  return code ? { kind: 'code', code } : { kind: 'error', code: 'no_code' };
}
