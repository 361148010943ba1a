import { readdir, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';

/** Removes all but the newest files of a kind from a folder that would grow for ever. */
export async function keepNewest(folder: string, isKind: (name: string) => boolean, most: number) {
  const names = (await readdir(folder)).filter(isKind);
  if (names.length <= most) return;
  const files = await Promise.all(
    names.map(async (name) => {
      const path = join(folder, name);
      return { path, changedAt: (await stat(path)).mtimeMs };
    }),
  );
  const old = files.toSorted((one, other) => other.changedAt - one.changedAt).slice(most);
  await Promise.all(old.map(({ path }) => rm(path, { force: true })));
}
