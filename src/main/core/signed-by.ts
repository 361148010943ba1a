import { createPublicKey, verify } from 'node:crypto';

/** Whether the owner of an Ed25519 key signed exactly this. The public key is the base64 text of its SubjectPublicKeyInfo. */
export function isSignedBy(publicKey: string, content: Uint8Array, signature: Uint8Array): boolean {
  try {
    const key = createPublicKey({ key: Buffer.from(publicKey, 'base64'), format: 'der', type: 'spki' });
    return key.asymmetricKeyType === 'ed25519' && verify(null, content, key, signature);
  } catch {
    return false;
  }
}
