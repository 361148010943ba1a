/*
 * Runs a real shell on Linux while process.platform reads win32, and expects both ways of ending a
 * tool to take its background child along. A script found through PATH plays taskkill, and /proc
 * shows when the child has gone.
 */
import { chmodSync, existsSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { runTool } from './run-tool.ts';
import { stopAllTools } from './running-tools.ts';

/** Ends a process and those that it has started, as Windows' own program does. */
const TASKKILL = `#!/bin/sh
[ "$1 $3 $4" = "/pid /t /f" ] || exit 1
kill -KILL $(cat "/proc/$2/task/$2/children") "$2"`;

afterEach(() => {
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
});

test.each([
  ['a cancel', (stop: AbortController) => stop.abort()],
  ['a quit', () => stopAllTools()],
])('on Windows %s ends a tool with the programs that it has started', async (_, end) => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-system32-'));
  // Backslashes are ordinary characters here, so this is one file name without a slash, which
  // spawn then looks up on PATH.
  const program = join(folder, 'C:\\Windows\\System32\\taskkill.exe');
  writeFileSync(program, TASKKILL);
  chmodSync(program, 0o755);
  vi.stubEnv('PATH', `${folder}${delimiter}${process.env.PATH}`);
  vi.spyOn(process, 'platform', 'get').mockReturnValue('win32');

  const stop = new AbortController();
  let pid = '';
  const onStdout = (text: string) => {
    pid = text.trim();
  };
  const run = runTool('sh', ['-c', 'sleep 60 & echo $!; wait'], { signal: stop.signal, onStdout });
  // Ending must wait for the printed pid: before that, the shell may not have started its child.
  await vi.waitFor(() => expect(pid).not.toBe(''));
  end(stop);
  await run;
  await vi.waitFor(() => expect(existsSync(`/proc/${pid}`)).toBe(false));
});
