import { createHash, createPrivateKey, createPublicKey, generateKeyPairSync, sign } from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

const WEEK = 7 * 24 * 60 * 60 * 1000;

export interface AccessKey {
  /** The base64 text of the SubjectPublicKeyInfo: what a build needs to check proofs. */
  readonly publicKey: string;
  /** Lets the application work for this user without asking again, for a week. */
  proofFor(userId: string, token: string): string;
}

/** The key that the folder keeps; a new one at the first start. */
export async function openAccessKey(folder: string): Promise<AccessKey> {
  const file = join(folder, 'access-key.pem');
  const privateKey = createPrivateKey(await readFile(file).catch(() => newKey(folder, file)));
  return {
    publicKey: createPublicKey(privateKey).export({ type: 'spki', format: 'der' }).toString('base64'),
    proofFor: (userId, token) => {
      const now = Date.now();
      const claims = {
        version: 1,
        audience: 'strovia-desktop',
        userId,
        sessionHash: createHash('sha256').update(token).digest('hex'),
        issuedAt: now,
        expiresAt: now + WEEK,
      };
      const payload = Buffer.from(JSON.stringify(claims)).toString('base64url');
      return `${payload}.${sign(null, Buffer.from(payload), privateKey).toString('base64url')}`;
    },
  };
}

async function newKey(folder: string, file: string) {
  const pem = generateKeyPairSync('ed25519').privateKey.export({ type: 'pkcs8', format: 'pem' });
  await mkdir(folder, { recursive: true, mode: 0o700 });
  await writeFile(file, pem, { mode: 0o600 });
  return pem;
}
