import { readdir, readFile } from 'node:fs/promises';
import { basename } from 'node:path';
import { inUserData } from '../core/user-data.ts';
import { ensureFolder } from '../tools/own-temp.ts';

/** The ids of all stored projects that name each file. Their text tells it, also of those that can't be opened. */
export async function projectsNaming(paths: readonly string[]): Promise<ReadonlyMap<string, readonly string[]>> {
  const naming = new Map(paths.map((path): [string, string[]] => [path, []]));
  const names = await readdir(await ensureFolder(inUserData('projects')));
  for (const name of names.filter((name) => name.endsWith('.json'))) {
    const text = await readFile(inUserData('projects', name), 'utf8');
    for (const [path, ids] of naming) if (text.includes(JSON.stringify(path))) ids.push(basename(name, '.json'));
  }
  return naming;
}
