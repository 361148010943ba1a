import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { AsyncEntry } from '@napi-rs/keyring';

const KEY_BYTES = 32;
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

/** Reads what it wrote for the same user on the same machine, and nobody else does. */
export interface UserEncryption {
  encrypt(text: string): Buffer;
  /** Fails when the bytes were written with another key, or changed since. */
  decrypt(bytes: Uint8Array): string;
}

const opened = new Map<string, Promise<UserEncryption | null>>();
/** Said once: a keyring can still come, and everybody who keeps a secret asks again. */
let missed = false;

/** null where the system keeps no secrets for its users, or won't give ours. `name` tells whose they are. */
export function userEncryption(name: string): Promise<UserEncryption | null> {
  let encryption = opened.get(name);
  if (!encryption) {
    encryption = keyFromKeyring(name).then(encryptionWith, (error) => {
      if (!missed) console.warn(`[encryption] no keyring: ${error.message}`);
      missed = true;
      opened.delete(name);
      return null;
    });
    opened.set(name, encryption);
  }
  return encryption;
}

/** The keyring holds one random key for us: it is no place for long texts. */
async function keyFromKeyring(name: string): Promise<Buffer> {
  // Left to choose, the library may take a keyring on Linux that a restart of the computer empties.
  const entry = new AsyncEntry(name, 'encryption key', { linux: { store: 'secret-service' } });
  const kept = await entry.getSecret();
  if (kept?.length === KEY_BYTES) return Buffer.from(kept);
  const key = randomBytes(KEY_BYTES);
  await entry.setSecret(key);
  return key;
}

const encryptionWith = (key: Buffer): UserEncryption => ({
  encrypt(text) {
    const nonce = randomBytes(NONCE_BYTES);
    const cipher = createCipheriv('aes-256-gcm', key, nonce);
    return Buffer.concat([nonce, cipher.update(text, 'utf8'), cipher.final(), cipher.getAuthTag()]);
  },
  decrypt(bytes) {
    const data = Buffer.from(bytes);
    const decipher = createDecipheriv('aes-256-gcm', key, data.subarray(0, NONCE_BYTES), { authTagLength: TAG_BYTES });
    decipher.setAuthTag(data.subarray(-TAG_BYTES));
    return decipher.update(data.subarray(NONCE_BYTES, -TAG_BYTES), undefined, 'utf8') + decipher.final('utf8');
  },
});
