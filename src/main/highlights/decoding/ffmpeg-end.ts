import type { ChildProcess } from 'node:child_process';

/** FFmpeg can't do here what it should. The message is for the log alone. */
export class FfmpegError extends Error {}

const KEPT_OUTPUT = 2000;

/** Settles when the tool has ended well, and fails with what it said otherwise. */
export function ffmpegEnd(tool: ChildProcess, name: string): Promise<void> {
  let said = '';
  tool.stderr?.setEncoding('utf8').on('data', (text: string) => {
    said = (said + text).slice(-KEPT_OUTPUT);
  });
  const end = new Promise<void>((resolve, reject) => {
    tool.once('error', (error) => reject(new FfmpegError(`${name} couldn't start: ${error.message}`)));
    tool.once('close', (code) => {
      if (code === 0) resolve();
      else reject(new FfmpegError(`${name} ended with ${code}: ${said.trim()}`));
    });
  });
  // It counts when it is waited for.
  end.catch(() => {});
  return end;
}
