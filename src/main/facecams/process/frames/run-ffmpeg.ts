import { type ChildProcess, spawn } from 'node:child_process';
import { onlyMedia } from '../../../../shared/render/only-media.ts';

const ERROR_TEXT_MAX = 500;

const running = new Set<ChildProcess>();
let onOutput = () => {};

/** Called whenever FFmpeg delivers something: a sign that work goes on. */
export function whenFfmpegDelivers(listener: () => void) {
  onOutput = listener;
}

/** Before this process ends: nobody would read what they write. */
export function killFfmpegs() {
  for (const child of running) child.kill('SIGKILL');
}

/** Runs FFmpeg to its end and hands on its standard output as it comes. */
export function runFfmpeg(program: string, args: readonly string[], take: (output: Uint8Array) => void): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = spawn(program, onlyMedia(args), { stdio: ['ignore', 'pipe', 'pipe'], windowsHide: true });
    running.add(child);
    let errors = '';
    child.stdout.on('data', (output: Buffer) => {
      onOutput();
      take(output);
    });
    child.stderr.setEncoding('utf8').on('data', (text: string) => {
      if (errors.length < ERROR_TEXT_MAX) errors += text.slice(0, ERROR_TEXT_MAX * 2);
    });
    child.on('error', reject);
    child.on('close', (code) => {
      running.delete(child);
      if (code === 0) resolve();
      else reject(new Error(`ffmpeg failed: ${errors.trim().slice(0, ERROR_TEXT_MAX)}`));
    });
  });
}
