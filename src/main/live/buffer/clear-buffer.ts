import { rmSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { bufferFolder } from './buffer-files.ts';

const complain = (error: unknown) => console.warn("[buffer] the recordings couldn't be removed:", error);

/** Removes what a run left that was ended without warning. What can't be removed must not keep Strovia from starting. */
export const clearBuffer = () => rm(bufferFolder, { recursive: true, force: true, maxRetries: 3 }).catch(complain);

/** The very last: nobody waits for anything any more. */
export function removeBuffer() {
  try {
    rmSync(bufferFolder, { recursive: true, force: true });
  } catch (error) {
    complain(error);
  }
}
