import { mkdtemp, readFile, readlink, rm, symlink, writeFile } from 'node:fs/promises';
import { hostname, tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { prepareProfile } from './profile.ts';

test('a profile keeps its preferences, and no lock from under another computer name', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'profile-'));
  const preferences = join(folder, 'Default', 'Preferences');
  const lock = join(folder, 'SingletonLock');
  await prepareProfile(folder);
  expect(JSON.parse(await readFile(preferences, 'utf8'))).toMatchObject({ translate: { enabled: false } });

  await writeFile(preferences, 'the browser’s own');
  await symlink(`${hostname()}-1234`, lock);
  await prepareProfile(folder);
  expect([await readFile(preferences, 'utf8'), await readlink(lock)]).toEqual([
    'the browser’s own',
    `${hostname()}-1234`,
  ]);

  await rm(lock);
  await symlink('old-name-1234', lock);
  await prepareProfile(folder);
  await expect(readlink(lock)).rejects.toThrow('ENOENT');
  await rm(folder, { recursive: true });
});
