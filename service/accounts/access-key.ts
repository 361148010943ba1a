import { createHash, createPrivateKey, createPublicKey, generateKeyPairSync, type KeyObject, sign } from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { renameWithRetry } from '../../src/main/core/rename-with-retry.ts';

const WEEK = 7 * 24 * 60 * 60 * 1000;

export interface AccessKey {
  /** The base64 text of the SubjectPublicKeyInfo: what a build needs to check proofs. */
  readonly publicKey: string;
  /** Lets the application work for this user without asking again, for a week. */
  proofFor(userId: string, token: string): string;
}

/** The key that the folder keeps; a new one where there is none, with which everybody has to sign in once more. */
export async function openAccessKey(folder: string): Promise<AccessKey> {
  const file = join(folder, 'access-key.pem');
  const privateKey = (await readKey(file)) ?? (await newKey(folder, file));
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

/** Null also for a file that holds no key; one that can't be read may still hold it. */
async function readKey(file: string): Promise<KeyObject | null> {
  const pem = await readFile(file).catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return null;
    throw error;
  });
  try {
    return pem && createPrivateKey(pem);
  } catch {
    return null;
  }
}

async function newKey(folder: string, file: string): Promise<KeyObject> {
  const { privateKey } = generateKeyPairSync('ed25519');
  await mkdir(folder, { recursive: true, mode: 0o700 });
  const pem = privateKey.export({ type: 'pkcs8', format: 'pem' });
  // A full disk or a power cut leaves no half of it in the key's place.
  await writeFile(`${file}.tmp`, pem, { mode: 0o600, flush: true });
  await renameWithRetry(`${file}.tmp`, file);
  return privateKey;
}
