import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { runTool, runToolStreaming, ToolMissingError } from './run-tool.ts';

const sh = (script: string, options = {}) => runTool('sh', ['-c', script], options);

test('keeps the end of what a tool prints, and answers its exit code', async () => {
  const heard: string[] = [];
  const print = 'head -c 200000 /dev/zero | tr "\\0" a; echo end; echo "sörry" >&2; exit 3';
  const result = await sh(print, { onStdout: (text: string) => heard.push(text) });
  expect(result).toMatchObject({ code: 3, stderr: 'sörry\n' });
  expect(result.stdout).toHaveLength(65_536);
  expect(result.stdout.endsWith('aend\n')).toBe(true);
  expect(heard.join('')).toHaveLength(200_004);
  expect((await sh(print, { maxOutput: 10 })).stdout).toBe('aaaaaaend\n'.slice(-10));
});

test('hands over the whole output as bytes', async () => {
  const result = await runTool('head', ['-c', '200000', '/dev/zero'], { bytes: true });
  expect(result.bytes).toHaveLength(200_000);
  expect(result.stdout).toBe('');
});

test('a program that is missing, blocked or in no folder fails by itself', async () => {
  await expect(runTool('no-such-tool', [])).rejects.toEqual(new ToolMissingError('no-such-tool'));
  await expect(runTool('/etc/passwd', [])).rejects.toMatchObject({ code: 'EACCES', syscall: 'spawn' });
  await expect(sh('true', { cwd: join(mkdtempSync(join(tmpdir(), 'tool-')), 'gone') })).rejects.toMatchObject({
    code: 'ENOENT',
    name: 'Error',
  });
  expect((await sh('echo "setpriv: failed to execute x: No such file or directory" >&2; exit 127')).code).toBe(127);
});

/** Far less than the tools below would take, and enough for a busy machine. */
const SOON_MS = 15_000;

test.each([
  ['listens to the signal', 'exec sleep 30', { code: null }, 0],
  ['answers it in its own way', 'trap "exit 5" TERM; while :; do sleep 0.05; done', { code: 5 }, 0],
  ['ignores it', 'trap "" TERM; while :; do sleep 0.05; done', { code: null }, 3000],
  ['leaves a program behind that holds the output', 'setsid sleep 30 & exec sleep 30', { code: null }, 0],
])('a time limit ends a tool that %s', async (_, script, result, after) => {
  const { ms, ...rest } = await sh(script, { timeoutMs: 1000 });
  expect(rest).toMatchObject(result);
  expect(ms).toBeGreaterThan(after);
  expect(ms).toBeLessThan(after + SOON_MS);
});

test('a signal that has aborted already ends the tool at once, with what it started', async () => {
  const result = await sh('sleep 30 & echo $!; wait', { signal: AbortSignal.abort() });
  expect(result.code).toBeNull();
  expect(result.ms).toBeLessThan(SOON_MS);
});

test('a streamed tool is fed and read, and may end before it has read everything', async () => {
  const tool = runToolStreaming('head', ['-c', '5'], true);
  const output = tool.stdout.setEncoding('utf8').toArray();
  tool.stdin.write('hello');
  tool.stdin.end(Buffer.alloc(1_000_000));
  expect((await output).join('')).toBe('hello');
});
