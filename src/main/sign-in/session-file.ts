import { rm } from 'node:fs/promises';
import { z } from 'zod';
import { userEncryption } from '../../platform/desktop/user-encryption.ts';
import { readJsonFile, writeJsonFile } from '../core/json-file.ts';
import { inUserData } from '../core/user-data.ts';
import { now } from './clock.ts';
import { parseSession, type SignInSession } from './session-record.ts';

const file = () => inUserData('sign-in.json');
const encryption = () => userEncryption('Strovia');

/** `plain` is from before sessions were only kept encrypted. */
const DocumentSchema = z.object({ encrypted: z.string().optional(), plain: z.string().optional() });

export async function loadSession(): Promise<SignInSession | null> {
  try {
    const { encrypted, plain } = DocumentSchema.parse((await readJsonFile(file())) ?? {});
    const text = encrypted ? (await encryption())?.decrypt(Buffer.from(encrypted, 'base64')) : plain;
    const session = text ? parseSession(text, now()) : null;
    stored = session?.token;
    return session;
  } catch (error) {
    console.warn("[sign-in] couldn't read the stored session:", error);
    return null;
  }
}

/** The token of the session that the file holds. */
let stored: string | undefined;
let held: SignInSession | null = null;
let writes = Promise.resolve();

/** Keeps this session, or none, for the next start. Never fails: what is in memory counts. */
export function storeSession(session: SignInSession | null): Promise<void> {
  held = session;
  // One after the other, each with what is held by then.
  writes = writes.then(async () => {
    const writing = held;
    try {
      await writeJsonFile(file(), { version: 1, ...(writing && (await encrypted(writing))) });
      stored = writing?.token;
    } catch (error) {
      console.error("[sign-in] couldn't store the session", error);
      // A session that has ended must not come back at the next start.
      if (stored !== writing?.token) await rm(file(), { force: true }).catch(() => {});
    }
  });
  return writes;
}

/** Nothing where the system keeps no secrets: then the session ends with this run. */
async function encrypted(session: SignInSession) {
  const secret = (await encryption())?.encrypt(JSON.stringify(session));
  return secret && { encrypted: secret.toString('base64') };
}
