import { constants, copyFile, mkdir, open, readFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { renameWithRetry } from './rename-with-retry.ts';

/** The value that a scheduled write will store, by path; gone once that write has started. */
const waiting = new Map<string, { value: unknown }>();
/** The newest scheduled write, by path. */
const inFlight = new Map<string, Promise<void>>();
/** Documents of this run that were not taken as they stood on disk. */
const damaged = new Set<string>();
/** Documents that were not there when this run read them. */
const missing = new Set<string>();

/** The path stands by itself: logs that are sent hide it, with all that follows in the same text. */
const warn = (path: string, ...words: unknown[]) => console.warn('[json-file]', path, ...words);

const codeOf = (error: unknown) => (error as NodeJS.ErrnoException).code;

/**
 * Stores a whole document. What is on disk is always its old text or its new one, and a burst of changes costs
 * one running and one waiting write. The promise settles with the write that carried this value or a newer one.
 * Without an indent for a document of many numbers, where lines of their own would be most of it.
 */
export function writeJsonFile(path: string, value: unknown, indent = 2): Promise<void> {
  const scheduled = waiting.get(path);
  const previous = inFlight.get(path);
  if (scheduled && previous) {
    scheduled.value = value;
    return previous;
  }
  const next = { value };
  waiting.set(path, next);
  const write = Promise.allSettled([previous]).then(() => {
    waiting.delete(path);
    return store(path, next.value, indent);
  });
  inFlight.set(path, write);
  const done = () => {
    if (inFlight.get(path) === write) inFlight.delete(path);
  };
  write.then(done, done);
  return write;
}

async function store(path: string, value: unknown, indent: number) {
  const text = `${JSON.stringify(value, null, indent)}\n`;
  const temporary = `${path}.tmp`;
  await mkdir(dirname(path), { recursive: true, mode: 0o700 });
  const file = await open(temporary, 'w', 0o600);
  try {
    // The mode above counts for a new file only, and an earlier write may have left one behind.
    await file.chmod(0o600);
    await file.writeFile(text);
    // Without this, a power cut can leave the renamed document empty.
    await file.sync();
  } finally {
    await file.close();
  }
  await renameWithRetry(temporary, path);
}

/** The document's value, or undefined when there is none or its text is no JSON. Other failures reach the owner. */
export async function readJsonFile(path: string): Promise<unknown> {
  let text: string;
  try {
    text = await readFile(path, 'utf8');
  } catch (error) {
    if (codeOf(error) === 'ENOENT') {
      missing.add(path);
      return undefined;
    }
    // Some failures of reading don't say by themselves which file it was.
    throw Object.assign(error as Error, { path });
  }
  try {
    return JSON.parse(text);
  } catch {
    warn(path, 'is not valid JSON; using defaults');
    await keepDamaged(path);
    return undefined;
  }
}

/**
 * Keeps a copy of a document beside it, as <name>.damaged, before a change overwrites it. Owners call this when
 * they refuse a document or drop records of it. The first copy stays: it is the one from before anything was lost.
 */
export async function keepDamaged(path: string) {
  damaged.add(path);
  try {
    await copyFile(path, `${path}.damaged`, constants.COPYFILE_EXCL);
  } catch (error) {
    if (codeOf(error) !== 'EEXIST') warn(path, "couldn't be copied aside:", error);
  }
}

/** Whether something of the document was lost when this run read it, so that what is in memory is not all of it. */
export const wasDamaged = (path: string) => damaged.has(path);

/** Whether there was no such document when this run read it; it may have been written since. */
export const wasMissing = (path: string) => missing.has(path);

/** Settles once no document is being written, whatever became of the writes. */
export async function pendingJsonWrites() {
  while (inFlight.size > 0) await Promise.allSettled(inFlight.values());
}
