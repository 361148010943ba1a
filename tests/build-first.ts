import { spawnSync } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');
const SOURCES = ['src', 'resources', 'package-lock.json', 'vite.config.ts'];

const changedAt = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;

/** Folders count too: from them one sees that a file is gone. */
const newestIn = (path: string): number =>
  Math.max(
    changedAt(path),
    ...(statSync(path).isDirectory()
      ? readdirSync(path, { recursive: true, encoding: 'utf8' }).map((name) => changedAt(join(path, name)))
      : []),
  );

/** Runs of the whole application start what is built, which is to be what the sources say. */
export default function buildFirst() {
  const built = changedAt(join(root, 'dist/main/main.js'));
  if (SOURCES.every((source) => newestIn(join(root, source)) < built)) return;
  // Else it would take the tests' own environment, and React with all that helps its developers.
  const env = { ...process.env, NODE_ENV: 'production' };
  const options = { cwd: root, stdio: 'inherit', env, timeout: 600_000 } as const;
  const { status } = spawnSync('npx', ['vite', 'build', '--logLevel', 'warn'], options);
  if (status !== 0) throw new Error('The application could not be built');
}
