import { existsSync } from 'node:fs';
import { copyFile, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { groupOutputFolder } from '../../shared/accounts/group-files.ts';
import { outputFileName } from '../../shared/queue/output-name.ts';
import type { QueueJob, RenderDestination } from '../../shared/queue/queue-document.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { accountsNow } from '../accounts/accounts-store.ts';
import { currentSettings } from '../core/settings.ts';
import { inUserData } from '../core/user-data.ts';
import { ensureFolder } from '../tools/own-temp.ts';

export const textImagesFolder = inUserData('text-images');
/** Where the pictures of a job's texts, shapes and captions are. */
export const textImagesDir = (jobId: string) => join(textImagesFolder, jobId);

/**
 * The folders of the groups as they are now. Groups that are gone are left out; without any, the default one counts.
 * A file written earlier counts while it stands in its folder.
 */
export function renderDestinations(
  targets: readonly Pick<RenderDestination, 'groupId' | 'name' | 'file'>[],
): RenderDestination[] {
  const { outputFolder } = currentSettings();
  const accounts = accountsNow();
  const found = targets.flatMap(({ groupId, name, file }): RenderDestination[] => {
    if (groupId !== null && !accounts.groups.some(({ id }) => id === groupId)) return [];
    const folder = groupId === null ? outputFolder : groupOutputFolder(accounts, groupId, outputFolder);
    const isThere = file !== undefined && dirname(file) === resolve(folder) && existsSync(file);
    return [{ groupId, folder, name, ...(isThere && { file }) }];
  });
  return found.length > 0 ? found : [{ groupId: null, folder: outputFolder, name: null }];
}

type JobFiles = Pick<QueueJob, 'id' | 'destinations'>;

/** The hidden file that a destination has until the video is whole. */
function renderTempPath({ id, destinations }: JobFiles, index: number): string {
  return join(destinations[index]?.folder ?? tmpdir(), `.strovia-render-${id}${index > 0 ? `-${index}` : ''}.mp4`);
}

/** The places of the destinations that have no file yet. */
const openPlaces = ({ destinations }: JobFiles) =>
  destinations.flatMap(({ file }, index) => (file === undefined ? [index] : []));

/** Where the video is made: for the first destination without a file. The others get copies. None when all have theirs. */
export function encodePath(job: JobFiles): string | undefined {
  const [first] = openPlaces(job);
  return first === undefined ? undefined : renderTempPath(job, first);
}

/** A network drive that is gone may never answer; one that was asleep takes a while. */
const FOLDER_LIMIT_MS = 20_000;
/** What takes longer goes on beside the next render. */
const CLEAN_UP_LIMIT_MS = 2_000;

/** Readies a folder for a video. One that can't be made, or doesn't answer, counts as one that takes no files. */
export async function ensureOutputFolder(folder: string, signal: AbortSignal): Promise<void> {
  const late = sleep(FOLDER_LIMIT_MS, undefined, { signal, ref: false }).then(() => {
    throw new Error(`${folder} doesn't answer`);
  });
  try {
    await Promise.race([ensureFolder(folder), late]);
  } catch (cause) {
    if (failureReason(cause) !== 'unknown') throw cause;
    throw Object.assign(new Error('The folder of the render could not be made', { cause }), { code: 'EACCES' });
  }
}

/** What an unfinished render has left in any of its folders, as far as they answer. */
export async function removeRenderTemps(job: JobFiles): Promise<void> {
  const files = job.destinations.map((_, index) => renderTempPath(job, index));
  const removed = Promise.all(files.map((file) => rm(file, { force: true }).catch(() => {})));
  await Promise.race([removed, sleep(CLEAN_UP_LIMIT_MS, undefined, { ref: false })]);
}

export interface Placed {
  /** Those whose folder took the video have their file. */
  destinations: RenderDestination[];
  /** Why the first of the others has none. */
  problem: unknown;
}

/**
 * Gives the finished video its name in each destination. No folder shows a file that is not whole, nor any file before
 * all are copied: a run that is killed on the way renders again, and would leave the same video twice. A folder that
 * takes no file does not keep the video out of the others.
 */
export async function placeOutputs(job: QueueJob, signal: AbortSignal): Promise<Placed> {
  const destinations = [...job.destinations];
  let problem: unknown;
  const forEachOf = async (places: readonly number[], act: (place: number) => Promise<void>) => {
    const taken: number[] = [];
    for (const place of places) {
      await act(place).then(
        () => taken.push(place),
        (error) => {
          problem ??= error;
        },
      );
    }
    return taken;
  };

  const [first = 0, ...others] = openPlaces(job);
  const copied = await forEachOf(others, async (place) => {
    await ensureOutputFolder(destinations[place]?.folder ?? '', signal);
    await copyFile(renderTempPath(job, first), renderTempPath(job, place));
  });
  await forEachOf([first, ...copied], async (place) => {
    const destination = destinations[place];
    if (!destination) return;
    const { folder, name } = destination;
    const file = join(
      folder,
      outputFileName(name ?? job.title, (taken) => existsSync(join(folder, taken))),
    );
    await rename(renderTempPath(job, place), file);
    destinations[place] = { ...destination, file };
  });
  return { destinations, problem };
}
