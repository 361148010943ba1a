/*
 * Checks which commands the watchdog accepts, and then with real processes that no tool is left
 * behind. For the latter, Vite bundles a small application into a temporary folder; the same
 * script acts as application or as watchdog, depending on its first argument. A shell script takes
 * the place of whisper-server and runs the model's name as a command, so each test chooses through
 * it how the server behaves.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import { beforeAll, expect, test, vi } from 'vitest';
import { acceptedWhisperCommand } from './tool-watchdog.ts';

/**
 * The cases below replace values by place: 1 is the model, 3 the host, 5 the port, and the last
 * one the request path, which needs exactly 43 characters after its slash.
 */
const server = [
  ...'-m /models/a.bin --host 127.0.0.1 --port 4000 -t 8 -l en --dtw small -nfa --print-progress'.split(' '),
  ...['--request-path', `/${'s'.repeat(43)}`],
];

// A device has at most two characters and goes up to 63, so "001" fails by its length although its
// number is fine. `-ng` and `--device` exclude each other.
test.each([
  [true, '/tools/whisper-server', server],
  [true, 'C:\\tools\\whisper-server.exe', [...server, '-ng']],
  [true, 'whisper-server', [...server, '--device', '63']],
  [true, 'whisper-server', ['--help']],
  [false, 'whisper-server', [...server, '--device', '64']],
  [false, 'whisper-server', [...server, '--device', '001']],
  [false, 'whisper-server', [...server, '--device', '1', '-ng']],
  [false, 'whisper-server', server.with(3, '0.0.0.0')],
  [false, 'whisper-server', server.with(5, '0')],
  [false, 'whisper-server', server.with(1, '')],
  [false, 'whisper-server', server.with(-1, '/')],
  [false, 'whisper-server', []],
  [false, '/bin/sh', server],
  [false, '/tools/not-whisper-server', ['--help']],
])('accepts (%s) %s %j', (accepted, command, args) => {
  expect(acceptedWhisperCommand(command, args)).toBe(accepted);
});

const folder = mkdtempSync(join(tmpdir(), 'watchdog-'));
const script = join(folder, 'application.js');
/** Writes its process id down, and then does what the model's name says. */
const whisper = join(folder, 'whisper-server');

beforeAll(async () => {
  // `$2` is the value after `-m`. Thanks to `exec`, the process id written first stays that of the
  // running command.
  writeFileSync(whisper, '#!/bin/sh\necho $$ >&2\nexec sh -c "$2"\n', { mode: 0o755 });
  const entry = join(folder, 'entry.ts');
  const here = import.meta.dirname;
  writeFileSync(
    entry,
    `import { runFfmpeg } from '${here}/ffmpeg.ts';
    import { runToolStreaming } from '${here}/run-tool.ts';
    import { runToolWatchdog, startWhisperWatchdog } from '${here}/tool-watchdog.ts';
    const [, , flag, ...rest] = process.argv;
    if (flag === '--strovia-tool-watchdog') runToolWatchdog(rest);
    else {
      const print = (text) => process.stdout.write(text);
      startWhisperWatchdog(rest[0], rest.slice(1), { onStderr: print });
      runToolStreaming('sh', ['-c', 'echo $$; exec sleep 60'], true).stdout.on('data', print);
      runFfmpeg(['-re', '-f', 'lavfi', '-i', 'anullsrc', '-f', 'null', '-'], { background: true });
    }`,
  );
  // Everything is bundled, because no packages can be found from the temporary folder. The folder
  // must not be emptied: the whisper script and the entry already lie there.
  await build({
    configFile: false,
    logLevel: 'error',
    define: { SHIPPED: 'false', COMMIT: '""' },
    ssr: { noExternal: true },
    build: {
      ssr: entry,
      outDir: folder,
      emptyOutDir: false,
      rolldownOptions: { output: { entryFileNames: 'application.js' } },
    },
  });
  // Makes Node read application.js as an ES module.
  writeFileSync(join(folder, 'package.json'), '{"type":"module"}');
});

const watchdog = (model: string) =>
  spawn(process.execPath, [script, '--strovia-tool-watchdog', whisper, ...server.with(1, model)], { stdio: 'pipe' });

test('the watchdog ends with its tool, and the tool with it', async () => {
  // A tool that ends by itself passes its exit code on; 0 is kept for a stop that was asked for.
  expect(await once(watchdog('exit 3'), 'exit')).toEqual([3, null]);

  // An ignored signal stays ignored across `exec`, so SIGTERM alone would not end this tool.
  const closed = watchdog('trap "" TERM; exec sleep 60');
  // The process id on stderr shows that the tool is running before its watchdog's input is closed.
  await once(closed.stderr, 'data');
  closed.stdin.end();
  expect(await once(closed, 'exit')).toEqual([0, null]);

  // The shell would have exited with 0, so 127 shows that it was never started.
  const refused = spawn(process.execPath, [script, '--strovia-tool-watchdog', '/bin/sh', '-c', 'exit 0']);
  expect(await once(refused, 'exit')).toEqual([127, null]);
});

/** A process and all that it started, as Linux lists them. */
const family = (pid: number): number[] => {
  const children = readFileSync(`/proc/${pid}/task/${pid}/children`, 'utf8').trim();
  return [pid, ...(children === '' ? [] : children.split(' ').flatMap((child) => family(Number(child))))];
};

test('killing the application ends all of its tools', async () => {
  const application = spawn(process.execPath, [script, '--run', whisper, ...server.with(1, 'exec sleep 60')]);
  const pid = application.pid ?? 0;
  const members = await vi.waitFor(() => {
    const running = family(pid);
    // The application, its watchdog, the whisper script, the sleeping shell and ffmpeg; each
    // `exec` replaces its shell and adds no process.
    expect(running).toHaveLength(5);
    return running;
  }, 5000);
  // Leaves the application no chance to clean up. The list was taken before, since orphans no
  // longer hang below its process id.
  application.kill('SIGKILL');
  const alive = (member: number) => {
    try {
      // Signal 0 is not delivered: it only asks whether the process exists, and throws when it
      // doesn't.
      return process.kill(member, 0);
    } catch {
      return false;
    }
  };
  await vi.waitFor(() => expect(members.filter(alive)).toEqual([]));
});
