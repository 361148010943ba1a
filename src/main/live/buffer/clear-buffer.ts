import { rm } from 'node:fs/promises';
import { bufferFolder } from './buffer-files.ts';

/** Removes what a run left that was ended without warning. What can't be removed must not keep Strovia from starting. */
export async function clearBuffer() {
  await rm(bufferFolder, { recursive: true, force: true, maxRetries: 3 }).catch((error) =>
    console.warn("[buffer] an earlier run's recordings couldn't be removed:", error),
  );
}
