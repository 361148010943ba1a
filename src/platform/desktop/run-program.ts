import { execFile } from 'node:child_process';
import { promisify } from 'node:util';

const run = promisify(execFile);

export type Command = readonly [program: string, ...args: string[]];

/** What a small program of the system prints; fails when it isn't there, refuses, or takes too long. */
export async function runProgram([program, ...args]: Command, timeout = 10_000): Promise<string> {
  const { stdout } = await run(program, args, { timeout, windowsHide: true, maxBuffer: 8 * 1024 * 1024 });
  return stdout;
}

export const powershell = (script: string): Command => [
  'powershell.exe',
  '-NoProfile',
  '-NonInteractive',
  '-EncodedCommand',
  Buffer.from(`[Console]::OutputEncoding = [Text.Encoding]::UTF8\n${script}`, 'utf16le').toString('base64'),
];
