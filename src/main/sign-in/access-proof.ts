import { createHash } from 'node:crypto';
import { z } from 'zod';
import { isSignedBy } from '../core/signed-by.ts';
import { CLOCK_SLACK } from './session-record.ts';

const PROOF_MAX_LENGTH = 4096;
const PROOF_MAX_AGE = 7 * 24 * 60 * 60 * 1000;
/** The claims, a full stop, and the signature of the claims' text as it stands here. */
const PROOF = /^([\w-]+)\.([\w-]{86})$/;

const Time = z.int().min(0);
const ClaimsSchema = z.object({
  version: z.literal(1),
  audience: z.literal('strovia-desktop'),
  userId: z.string().min(1),
  sessionHash: z.string(),
  issuedAt: Time,
  expiresAt: Time,
});

/** Whether the service let this user in with this session, and for this moment. `key` is its public key. */
export function verifyAccessProof(proof: unknown, key: string, token: string, userId: string, now: number): boolean {
  if (typeof proof !== 'string' || proof.length > PROOF_MAX_LENGTH || !Number.isFinite(now)) return false;
  const [, payload, signature] = PROOF.exec(proof) ?? [];
  if (!payload || !signature) return false;
  if (!isSignedBy(key, Buffer.from(payload), Buffer.from(signature, 'base64url'))) return false;
  try {
    const claims = ClaimsSchema.parse(JSON.parse(Buffer.from(payload, 'base64url').toString('utf8')));
    const { issuedAt, expiresAt } = claims;
    return (
      claims.userId === userId &&
      claims.sessionHash === createHash('sha256').update(token).digest('hex') &&
      expiresAt > issuedAt &&
      expiresAt - issuedAt <= PROOF_MAX_AGE &&
      now >= issuedAt - CLOCK_SLACK &&
      now < expiresAt
    );
  } catch {
    return false;
  }
}
