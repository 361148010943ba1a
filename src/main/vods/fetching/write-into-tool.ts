import type { Writable } from 'node:stream';

/** The tool has closed its input: how it ended tells why. */
export class StoppedReading extends Error {}

/** Waits while the pipe is full. */
export async function writeIntoTool(input: Writable, bytes: Buffer) {
  if (!input.writable) throw new StoppedReading();
  if (input.write(bytes)) return;
  await new Promise<void>((resolve, reject) => {
    const stopped = () => reject(new StoppedReading());
    input.once('close', stopped);
    input.once('drain', () => {
      input.off('close', stopped);
      resolve();
    });
  });
}
