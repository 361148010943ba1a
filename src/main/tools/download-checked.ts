import { createHash, type Hash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { open, rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { failureReason } from '../../shared/words/failure.ts';
import { renameWithRetry } from '../core/rename-with-retry.ts';
import { translate } from '../core/translate.ts';
import { devSetting } from '../dev-settings.ts';
import { downloadMessages } from './download-messages.ts';
import { ensureFolder } from './own-temp.ts';

const DOWNLOAD_RETRY_WAITS = [2000, 5000, 15_000, 30_000];
const DOWNLOAD_STALL_MS = 30_000;

/** The digest is in lowercase hexadecimal digits. */
type ExpectedFile = { readonly bytes: number } & ({ readonly sha256: string } | { readonly sha512: string });

const digestOf = (expected: ExpectedFile) =>
  'sha512' in expected
    ? { algorithm: 'sha512', digest: expected.sha512 }
    : { algorithm: 'sha256', digest: expected.sha256 };

export interface DownloadOptions {
  readonly signal?: AbortSignal | undefined;
  readonly onProgress?: (receivedBytes: number, totalBytes: number) => void;
  /** With true before it waits for a dropped connection, with false when it goes on. */
  readonly onPause?: (paused: boolean) => void;
  /** One wait for each time that a dropped download may go on. */
  readonly retryWaitsMs?: readonly number[];
  readonly stallMs?: number;
}

export class DownloadError extends Error {
  /** Whether another try may succeed. */
  readonly passing: boolean;

  constructor(message: string, passing = false) {
    super(message);
    this.name = 'DownloadError';
    this.passing = passing;
  }
}

class DownloadStalledError extends Error {
  readonly code = 'ETIMEDOUT';

  constructor() {
    super('download stalled');
    this.name = 'DownloadStalledError';
  }
}

/** Fetches a file, going on where a dropped connection left off. `destination` only ever holds what was expected. */
export async function downloadChecked(
  address: string,
  destination: string,
  expected: ExpectedFile,
  options: DownloadOptions = {},
): Promise<void> {
  const part = `${destination}.part`;
  await ensureFolder(dirname(destination));
  await rm(part, { force: true });
  try {
    const { bytes, hash } = await downloadInPieces(address, part, expected, options);
    if (bytes !== expected.bytes) {
      throw new DownloadError(translate(downloadMessages.wrongSize, { received: bytes, expected: expected.bytes }));
    }
    if (hash.digest('hex') !== digestOf(expected).digest) throw new DownloadError(translate(downloadMessages.checksum));
    await renameWithRetry(part, destination);
  } catch (error) {
    await rm(part, { force: true });
    throw error;
  }
}

export async function fileMatchesDigest(path: string, sha256: string): Promise<boolean> {
  return (await readPart(path, 'sha256')).hash.digest('hex') === sha256;
}

/** What a file holds so far. */
interface Part {
  bytes: number;
  readonly hash: Hash;
}

async function downloadInPieces(
  address: string,
  part: string,
  expected: ExpectedFile,
  options: DownloadOptions,
): Promise<Part> {
  const { signal, onPause, retryWaitsMs = defaultRetryWaits() } = options;
  for (const wait of retryWaitsMs) {
    try {
      return await downloadPiece(address, part, expected, options);
    } catch (error) {
      if (signal?.aborted || !isPassingFailure(error)) throw error;
      console.warn(`[download] ${address} dropped; going on from where it stopped`, error);
    }
    onPause?.(true);
    await sleep(wait, undefined, signal && { signal });
    onPause?.(false);
  }
  return downloadPiece(address, part, expected, options);
}

function defaultRetryWaits(): readonly number[] {
  const override = devSetting('STROVIA_DOWNLOAD_RETRY_MS');
  return override === undefined ? DOWNLOAD_RETRY_WAITS : DOWNLOAD_RETRY_WAITS.map(() => Number(override));
}

/** Whether it helps to try again soon: the connection or the server had a bad moment. */
export const isPassingFailure = (error: unknown) =>
  error instanceof DownloadError ? error.passing : failureReason(error) === 'connection';

async function downloadPiece(
  address: string,
  path: string,
  expected: ExpectedFile,
  { signal, onProgress, stallMs = DOWNLOAD_STALL_MS }: DownloadOptions,
): Promise<Part> {
  const { algorithm } = digestOf(expected);
  let part = await readPart(path, algorithm);
  if (part.bytes >= expected.bytes) return part;
  const stall = new AbortController();
  const timer = setTimeout(() => stall.abort(new DownloadStalledError()), stallMs);
  try {
    const answer = await fetch(address, {
      // Sizes and ranges count the file's own bytes.
      headers: { 'accept-encoding': 'identity', ...(part.bytes > 0 && { range: `bytes=${part.bytes}-` }) },
      signal: AbortSignal.any(signal ? [signal, stall.signal] : [stall.signal]),
    });
    if (!answer.ok || !answer.body) {
      await answer.body?.cancel();
      const { status } = answer;
      throw new DownloadError(translate(downloadMessages.serverAnswered, { status }), status === 429 || status >= 500);
    }
    const goesOn = part.bytes > 0 && answer.status === 206;
    if (!goesOn) part = { bytes: 0, hash: createHash(algorithm) };
    const file = await open(path, goesOn ? 'a' : 'w');
    try {
      for await (const chunk of answer.body) {
        timer.refresh();
        await file.writeFile(chunk);
        part.hash.update(chunk);
        part.bytes += chunk.length;
        onProgress?.(part.bytes, expected.bytes);
        if (part.bytes > expected.bytes) break;
      }
    } finally {
      await file.close();
    }
    return part;
  } catch (error) {
    throw stall.signal.aborted && !signal?.aborted ? stall.signal.reason : error;
  } finally {
    clearTimeout(timer);
  }
}

/** A missing file counts as an empty one. */
async function readPart(path: string, algorithm: string): Promise<Part> {
  const part = { bytes: 0, hash: createHash(algorithm) };
  try {
    for await (const chunk of createReadStream(path)) {
      part.hash.update(chunk);
      part.bytes += chunk.length;
    }
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
  }
  return part;
}
