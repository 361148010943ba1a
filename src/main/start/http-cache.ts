import { randomUUID } from 'node:crypto';
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { readdir, rm } from 'node:fs/promises';
import { inUserData } from '../core/user-data.ts';

export const HTTP_CACHE_BYTES = 64 * 1024 * 1024;
export const httpCacheFolder = inUserData('Cache');

const marker = inUserData('http-cache.json');
const CACHE_VERSION = 1;
const OLD_CACHE = 'Cache.old-';

/** A cache from before it had a limit would never shrink to it: it makes room for a new one, once. */
export function setUpHttpCache() {
  if (cacheVersion() === CACHE_VERSION) return;
  try {
    if (existsSync(httpCacheFolder)) renameSync(httpCacheFolder, inUserData(OLD_CACHE + randomUUID()));
    writeFileSync(marker, `${JSON.stringify({ version: CACHE_VERSION })}\n`, { mode: 0o600 });
  } catch (error) {
    console.error("[http-cache] couldn't move the old cache aside", error);
  }
}

function cacheVersion(): unknown {
  try {
    return JSON.parse(readFileSync(marker, 'utf8'))?.version;
  } catch {
    return undefined;
  }
}

/** Large caches take a while to delete: this waits until the window shows. */
export async function deleteOldCaches() {
  for (const name of await readdir(inUserData())) {
    if (!name.startsWith(OLD_CACHE) || name === OLD_CACHE) continue;
    await rm(inUserData(name), { recursive: true, force: true }).catch((error) =>
      console.error("[http-cache] couldn't delete an old cache", error),
    );
  }
}
