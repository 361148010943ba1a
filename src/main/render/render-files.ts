import { copyFile, rm, stat } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { groupOutputFolder } from '../../shared/accounts/group-files.ts';
import { outputFileName, RENDER_ENDING } from '../../shared/queue/output-name.ts';
import type { QueueJob, RenderDestination } from '../../shared/queue/queue-document.ts';
import { failureReason, isFolderProblem } from '../../shared/words/failure.ts';
import { accountsNow } from '../accounts/accounts-store.ts';
import { fileExists } from '../core/file-exists.ts';
import { answered, inTime } from '../core/in-time.ts';
import { renameWithRetry } from '../core/rename-with-retry.ts';
import { currentSettings } from '../core/settings.ts';
import { inUserData } from '../core/user-data.ts';
import { ensureFolder } from '../tools/own-temp.ts';

export const textImagesFolder = inUserData('text-images');
/** Where the pictures of a job's texts, shapes and captions are. */
export const textImagesDir = (jobId: string) => join(textImagesFolder, jobId);

/**
 * The folders of the groups as they are now. Groups that are gone are left out; without any, the default one counts.
 * A file written earlier counts until it is known to be gone, also when the others have to go elsewhere since.
 */
export async function renderDestinations(
  targets: readonly Pick<RenderDestination, 'groupId' | 'name' | 'file'>[],
): Promise<RenderDestination[]> {
  const { outputFolder } = currentSettings();
  const accounts = accountsNow();
  const known = targets.filter(({ groupId }) => groupId === null || accounts.groups.some(({ id }) => id === groupId));
  const found = await Promise.all(
    known.map(async ({ groupId, name, file }): Promise<RenderDestination> => {
      const folder = groupId === null ? outputFolder : groupOutputFolder(accounts, groupId, outputFolder);
      const isThere = file !== undefined && (await inTime(fileExists(file), true));
      return isThere ? { groupId, folder: dirname(file), name, file } : { groupId, folder, name };
    }),
  );
  return found.length > 0 ? found : [{ groupId: null, folder: outputFolder, name: null }];
}

type JobFiles = Pick<QueueJob, 'id' | 'destinations'>;

/** The hidden file that a destination has until the video is whole. */
function renderTempPath({ id, destinations }: JobFiles, index: number): string {
  const name = `.strovia-render-${id}${index > 0 ? `-${index}` : ''}${RENDER_ENDING}`;
  return join(destinations[index]?.folder ?? tmpdir(), name);
}

/** The places of the destinations that have no file yet. */
const openPlaces = ({ destinations }: JobFiles) =>
  destinations.flatMap(({ file }, index) => (file === undefined ? [index] : []));

export const isWritten = (job: JobFiles) => openPlaces(job).length === 0;

/** What takes longer goes on beside the next render. */
const CLEAN_UP_LIMIT_MS = 2_000;

/** Readies a folder for a video. One that can't be made, or doesn't answer, counts as one that takes no files. */
async function ensureOutputFolder(folder: string, signal: AbortSignal): Promise<void> {
  try {
    await answered(ensureFolder(folder), signal);
  } catch (cause) {
    throw folderProblem(cause);
  }
}

/** Where the system gives no better reason, the folder counts as one that takes no files. */
export function folderProblem(cause: unknown): unknown {
  if (failureReason(cause) !== 'unknown') return cause;
  return Object.assign(new Error("The render's folder takes no files", { cause }), { code: 'EACCES' });
}

/**
 * Has the video made in the first folder without a file that takes it; the others get copies of it. Where a drive is
 * full, no other folder on it is tried: each try may take as long as a whole render.
 */
export async function makeInFirstFolder<Made>(
  job: JobFiles,
  signal: AbortSignal,
  make: (file: string) => Promise<Made>,
): Promise<{ made: Made; place: number }> {
  const fullDrives = new Set<number>();
  let problem: unknown;
  for (const place of openPlaces(job)) {
    const file = renderTempPath(job, place);
    const folder = dirname(file);
    let drive: number | undefined;
    try {
      await ensureOutputFolder(folder, signal);
      drive = (await stat(folder)).dev;
      if (!fullDrives.has(drive)) return { made: await make(file), place };
    } catch (error) {
      const reason = failureReason(error);
      if (signal.aborted || !isFolderProblem(reason)) throw error;
      problem ??= error;
      if (reason === 'disk-full' && drive !== undefined) fullDrives.add(drive);
      await rm(file, { force: true }).catch(() => {});
    }
  }
  throw problem;
}

/** What an unfinished render has left in any of its folders, as far as they answer. */
export async function removeRenderTemps(job: JobFiles): Promise<void> {
  const files = job.destinations.map((_, index) => renderTempPath(job, index));
  const removed = Promise.all(files.map((file) => rm(file, { force: true }).catch(() => {})));
  await inTime(removed, undefined, CLEAN_UP_LIMIT_MS);
}

export interface Placed {
  /** Those whose folder took the video have their file. */
  destinations: RenderDestination[];
  /** Why the first of the others has none. */
  problem: unknown;
}

/**
 * Gives the video, which was made for one place, its name in each destination. No folder shows a file that is not whole,
 * nor any file before all are copied and `keep` has stored its name: by that a run that is killed on the way finds it
 * again, instead of leaving the same video twice. A folder that takes no file does not keep the video out of the others.
 */
export async function placeOutputs(
  job: QueueJob,
  made: number,
  signal: AbortSignal,
  keep: (destinations: RenderDestination[]) => Promise<void>,
): Promise<Placed> {
  let problem: unknown;
  const forEachOf = async (places: readonly number[], act: (place: number) => Promise<void>) => {
    const taken: number[] = [];
    for (const place of places) {
      await act(place).then(
        () => taken.push(place),
        (error) => {
          problem ??= folderProblem(error);
        },
      );
    }
    return taken;
  };

  const copied = await forEachOf(openPlaces(job), async (place) => {
    if (place === made) return;
    await ensureOutputFolder(job.destinations[place]?.folder ?? '', signal);
    await copyFile(renderTempPath(job, made), renderTempPath(job, place));
  });
  const destinations = [...job.destinations];
  await forEachOf(copied, async (place) => {
    const destination = destinations[place];
    if (!destination) return;
    const file = await freeFile(destination.folder, destination.name ?? job.title);
    await keep(destinations.with(place, { ...destination, file }));
    await renameWithRetry(renderTempPath(job, place), file);
    destinations[place] = { ...destination, file };
  });
  return { destinations, problem };
}

async function freeFile(folder: string, name: string): Promise<string> {
  for (let number = 1; ; number++) {
    const file = join(folder, outputFileName(name, number));
    if (!(await fileExists(file))) return file;
  }
}
