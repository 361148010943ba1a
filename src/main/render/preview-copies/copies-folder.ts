import { createHash } from 'node:crypto';
import { readdir, rm, stat, utimes } from 'node:fs/promises';
import { join } from 'node:path';
import { fileExists } from '../../core/file-exists.ts';
import { cacheFolder } from '../../core/user-data.ts';

/**
 * Copies stand in the system's cache folder, named after what they were made from: a file that was changed gets a new
 * one. The last part of a name tells how much of the file was encoded anew.
 */
export const copiesFolder = join(cacheFolder, 'preview-copies');

/** A new number has all copies made anew. */
const REVISION = 3;
const MINUTE_MS = 60_000;
const PART_MAX_AGE = 2 * MINUTE_MS;
const COPY_MAX_AGE = 14 * 24 * 60 * MINUTE_MS;
const MOST_BYTES = 20 * 1024 ** 3;

const FULL = '.full.mp4';
const PART_NAME = /^[0-9a-f]{64}(\.full)?\.part\.mp4$/;
const COPY_NAME = /^[0-9a-f]{64}(\.full)?\.mp4$/;

export const isFullCopy = (path: string) => path.endsWith(FULL);
export const partOf = (copy: string) => copy.replace(/\.mp4$/, '.part.mp4');

export function copyPaths(source: string, { size, mtimeMs }: { size: number; mtimeMs: number }) {
  const key = createHash('sha256').update(`${source}\n${size}\n${mtimeMs}\n${REVISION}`).digest('hex');
  return { plain: join(copiesFolder, `${key}.mp4`), full: join(copiesFolder, `${key}${FULL}`) };
}

/** The first of these that is there. It counts as used now. */
export async function usableCopy(paths: readonly string[]): Promise<string | undefined> {
  for (const path of paths) {
    if (!(await fileExists(path))) continue;
    const now = new Date();
    await utimes(path, now, now).catch(() => {});
    return path;
  }
  return undefined;
}

/** Deletes what was not used for long, and the oldest copies when there are too many. */
export async function prune(kept: ReadonlySet<string>): Promise<void> {
  const names = await readdir(copiesFolder).catch(() => []);
  const files = await Promise.all(
    names.map(async (name) => {
      const path = join(copiesFolder, name);
      const facts = await stat(path).catch(() => undefined);
      return facts ? [{ name, path, age: Date.now() - facts.mtimeMs, size: facts.size }] : [];
    }),
  );
  const found = files.flat().sort((one, other) => one.age - other.age);
  const parts = found.filter(({ name, age }) => PART_NAME.test(name) && age > PART_MAX_AGE);
  let bytes = 0;
  const copies = found
    .filter(({ name }) => COPY_NAME.test(name))
    .filter(({ age, size }, place) => {
      bytes += size;
      return age > COPY_MAX_AGE || (place > 0 && bytes > MOST_BYTES);
    });
  const unused = [...parts, ...copies].filter(({ path }) => !kept.has(path));
  await Promise.all(unused.map(({ path }) => rm(path, { force: true }).catch(() => {})));
}
