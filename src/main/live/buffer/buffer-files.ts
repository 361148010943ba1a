import { mkdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { failureReason } from '../../../shared/words/failure.ts';
import { renameWithRetry } from '../../core/rename-with-retry.ts';
import { inUserData } from '../../core/user-data.ts';
import { endOf } from '../../hls/segment-runs.ts';
import { headerName } from '../renditions/header-name.ts';
import type { Rendition } from '../renditions/rendition.ts';
import type { StreamSegment } from '../renditions/segment-list.ts';

/** How much of a stream can be clipped. */
const KEPT_MS = 300_000;
/** A full disk leaves this much of every stream. */
const LEAST_MS = 60_000;
const DROPPED_MS = 10_000;

export const bufferFolder = inUserData('buffer');

/** The disk's part in a failure. */
export class WriteError extends Error {}

interface KeptFile {
  readonly path: string;
  readonly segment: StreamSegment;
  /** Settles, once the file is there, with how many ms its bytes took to come. */
  readonly written: Promise<number>;
}

const open = new Set<BufferFiles>();
let folders = 0;

/** On a full disk every stream gives a little; answers whether one had something to give. */
export const makeRoom = async (): Promise<boolean> =>
  (await Promise.all([...open].map((files) => files.dropOldest()))).includes(true);

/** One stream's segments on disk: what the page and the recording fetch is written once. */
export function createBufferFiles() {
  const folder = join(bufferFolder, `${++folders}`);
  const segments = new Map<string, KeptFile>();
  const paths = new Set<string>();
  const headers = new Map<string, { readonly path: string; readonly written: Promise<void> }>();
  const holds = new Set<{ readonly from: number; readonly to: number }>();
  const waiting = new Set<() => void>();
  let count = 0;

  async function write(path: string, bytes: Buffer): Promise<void> {
    try {
      await mkdir(folder, { recursive: true });
      await writeFile(`${path}.part`, bytes);
      await renameWithRetry(`${path}.part`, path);
    } catch (error) {
      await rm(`${path}.part`, { force: true }).catch(() => {});
      const isFull = failureReason(error) === 'disk-full';
      if (!isFull || !(await makeRoom())) throw new WriteError("a stream's buffer can't be written", { cause: error });
      await write(path, bytes);
    }
  }

  /** Lets go what began before a time, but for what a clip is being made of. */
  async function forget(before: number): Promise<boolean> {
    const old = [...segments.values()].filter(({ segment }) => {
      const isHeld = [...holds].some(({ from, to }) => endOf(segment) > from && segment.start < to);
      return segment.start < before && !isHeld;
    });
    for (const { segment, path } of old) {
      segments.delete(segment.url);
      paths.delete(path);
    }
    // What somebody still reads goes with the folder.
    await Promise.all(old.map(({ path }) => rm(path, { force: true }).catch(() => {})));
    return old.length > 0;
  }

  const files = {
    folder,
    has: (path: string) => paths.has(path),
    pathOf: ({ url }: StreamSegment): string | null => {
      const path = segments.get(url)?.path ?? '';
      return paths.has(path) ? path : null;
    },
    keep(from: Rendition, segment: StreamSegment): KeptFile {
      const known = segments.get(segment.url);
      if (known) return known;
      const path = join(folder, `${count++}.${segment.initUrl ? 'm4s' : 'ts'}`);
      const asked = performance.now();
      const written = from.bytesOf(segment).then(async (bytes) => {
        const took = performance.now() - asked;
        await write(path, bytes);
        paths.add(path);
        void forget(endOf(segment) - KEPT_MS);
        return took;
      });
      const file = { path, segment, written };
      segments.set(segment.url, file);
      written.catch(() => segments.delete(segment.url));
      return file;
    },
    keepHeader(from: Rendition, url: string) {
      const name = `${from.quality}-${headerName(url)}`;
      const known = headers.get(name);
      if (known) return known;
      const path = join(folder, name);
      const header = { path, written: from.headerAt(url).then((bytes) => write(path, bytes)) };
      headers.set(name, header);
      header.written.catch(() => headers.delete(name));
      return header;
    },
    /** Keeps a stretch of the stream until the answered function is called. */
    hold(from: number, to: number): () => void {
      const hold = { from, to };
      holds.add(hold);
      return () => {
        holds.delete(hold);
        for (const look of waiting) look();
        waiting.clear();
      };
    },
    /** Answers whether there was something to drop. */
    async dropOldest(): Promise<boolean> {
      const times = [...segments.values()].map(({ segment }) => segment.start);
      const oldest = Math.min(...times);
      return Math.max(...times) - oldest > LEAST_MS + DROPPED_MS && forget(oldest + DROPPED_MS);
    },
    /** Settles when no clip is being made of them. */
    async whenFree() {
      while (holds.size > 0) await new Promise<void>((free) => waiting.add(free));
    },
    async remove() {
      open.delete(files);
      await rm(folder, { recursive: true, force: true, maxRetries: 3 });
    },
  };
  open.add(files);
  return files;
}
type BufferFiles = ReturnType<typeof createBufferFiles>;
