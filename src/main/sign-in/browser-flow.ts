import { createHash, randomBytes } from 'node:crypto';
import type { SignInProvider } from '../../shared/sign-in/providers.ts';
import { closeCallbackServer } from './callback-server.ts';

/** With it the service moves a login to the account of this session. */
export interface MoveTicket {
  readonly ticket: string;
  readonly provider: SignInProvider;
  readonly token: string;
}

interface PendingMoves {
  /** Found while linking: the login belongs to another account. */
  move: MoveTicket | null;
  /** Agreed in the browser; the user has yet to confirm it here. */
  transfer: MoveTicket | null;
}
export const pending: PendingMoves = { move: null, transfer: null };

let signInGeneration = 0;

/**
 * The browser asks the user one thing at a time: ends what it was asked before. Answers whether the newest begun here
 * is still this one; answers to an older one change nothing any more.
 */
export function beginFlow(): () => boolean {
  signInGeneration += 1;
  const generation = signInGeneration;
  closeCallbackServer();
  forgetMoves();
  return () => generation === signInGeneration;
}

export function forgetMoves() {
  pending.move = null;
  pending.transfer = null;
}

const random = (bytes: number) => randomBytes(bytes).toString('base64url');

/** `state` comes back with the browser's answer; only who knows the verifier behind the challenge can use that. */
export function newSecrets() {
  const verifier = random(32);
  return { state: random(24), verifier, challenge: createHash('sha256').update(verifier).digest('base64url') };
}
