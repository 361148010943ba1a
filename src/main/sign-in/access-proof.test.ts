import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { expect, test } from 'vitest';
import { verifyAccessProof } from './access-proof.ts';

const MINUTE = 60_000;
const WEEK = 7 * 24 * 60 * MINUTE;
const ISSUED = 1_800_000_000_000;

const { privateKey, publicKey } = generateKeyPairSync('ed25519');
const key = publicKey.export({ type: 'spki', format: 'der' }).toString('base64');
const sound = {
  version: 1,
  audience: 'strovia-desktop',
  userId: 'ana',
  sessionHash: createHash('sha256').update('token').digest('hex'),
  issuedAt: ISSUED,
  expiresAt: ISSUED + WEEK,
};

const signed = (payload: string, content = payload) =>
  `${payload}.${sign(null, Buffer.from(content), privateKey).toString('base64url')}`;
const payloadOf = (claims: object) => Buffer.from(JSON.stringify(claims)).toString('base64url');
const proof = (changes = {}) => signed(payloadOf({ ...sound, ...changes }));
const verifies = (text: string, { token = 'token', userId = 'ana', now = ISSUED } = {}) =>
  verifyAccessProof(text, key, token, userId, now);

test('a proof holds for its user, its session and its time', () => {
  expect(verifies(proof())).toBe(true);
  expect(verifies(proof(), { userId: 'ben' })).toBe(false);
  expect(verifies(proof(), { token: 'other' })).toBe(false);
  expect(verifies(proof(), { now: ISSUED - 10 * MINUTE })).toBe(true);
  expect(verifies(proof(), { now: ISSUED - 10 * MINUTE - 1 })).toBe(false);
  expect(verifies(proof(), { now: ISSUED + WEEK - 1 })).toBe(true);
  expect(verifies(proof(), { now: ISSUED + WEEK })).toBe(false);
});

test.each([
  ['for longer than a week', proof({ expiresAt: ISSUED + WEEK + 1 })],
  ['for no time', proof({ expiresAt: ISSUED })],
  ['for another application', proof({ audience: 'strovia-web' })],
  ['with the hash in capitals', proof({ sessionHash: sound.sessionHash.toUpperCase() })],
  ['signed over the claims themselves', signed(payloadOf(sound), JSON.stringify(sound))],
  ['with a signature that is too short', proof().slice(0, -1)],
  ['with a signature that is too long', `${proof()}A`],
  ['that is too long', proof({ more: 'x'.repeat(3000) })],
  ['without a signature', payloadOf(sound)],
])('a proof %s is refused', (_, text) => {
  expect(verifies(text)).toBe(false);
});

test('a key of another kind lets nobody in', () => {
  const other = generateKeyPairSync('rsa', { modulusLength: 2048 }).publicKey;
  const text = other.export({ type: 'spki', format: 'der' }).toString('base64');
  expect(verifyAccessProof(proof(), text, 'token', 'ana', ISSUED)).toBe(false);
  expect(verifyAccessProof(proof(), '', 'token', 'ana', ISSUED)).toBe(false);
});
