import { existsSync } from 'node:fs';
import { copyFile, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { groupOutputFolder } from '../../shared/accounts/group-files.ts';
import { outputFileName } from '../../shared/queue/output-name.ts';
import type { QueueJob, RenderDestination } from '../../shared/queue/queue-document.ts';
import { accountsNow } from '../accounts/accounts-store.ts';
import { currentSettings } from '../core/settings.ts';
import { inUserData } from '../core/user-data.ts';
import { ensureFolder } from '../tools/own-temp.ts';

export const textImagesFolder = inUserData('text-images');
/** Where the pictures of a job's texts, shapes and captions are. */
export const textImagesDir = (jobId: string) => join(textImagesFolder, jobId);

/** The folders of the groups as they are now. Groups that are gone are left out; without any, the default one counts. */
export function renderDestinations(
  targets: readonly Pick<RenderDestination, 'groupId' | 'name'>[],
): RenderDestination[] {
  const { outputFolder } = currentSettings();
  const accounts = accountsNow();
  const found = targets.flatMap(({ groupId, name }): RenderDestination[] => {
    if (groupId === null) return [{ groupId, folder: outputFolder, name }];
    if (!accounts.groups.some(({ id }) => id === groupId)) return [];
    return [{ groupId, folder: groupOutputFolder(accounts, groupId, outputFolder), name }];
  });
  return found.length > 0 ? found : [{ groupId: null, folder: outputFolder, name: null }];
}

type JobFiles = Pick<QueueJob, 'id' | 'destinations'>;

/** The hidden file that a destination has until the video is whole. The first is encoded, the others are its copies. */
export function renderTempPath({ id, destinations }: JobFiles, index = 0): string {
  return join(destinations[index]?.folder ?? tmpdir(), `.strovia-render-${id}${index > 0 ? `-${index}` : ''}.mp4`);
}

/** What an unfinished render has left in any of its folders. */
export async function removeRenderTemps(job: JobFiles): Promise<void> {
  const files = job.destinations.map((_, index) => renderTempPath(job, index));
  await Promise.all(files.map((file) => rm(file, { force: true }).catch(() => {})));
}

/**
 * Gives the finished video its name in each destination. No folder shows a file that is not whole, nor any file before
 * all are copied: a run that is killed on the way renders again, and would leave the same video twice.
 */
export async function placeOutputs(job: QueueJob): Promise<string[]> {
  const { destinations, title } = job;
  const outputs: string[] = [];
  let ready = 1;
  try {
    for (const { folder } of destinations.slice(1)) {
      await ensureFolder(folder);
      await copyFile(renderTempPath(job), renderTempPath(job, ready));
      ready += 1;
    }
  } finally {
    // A folder that takes no copy does not keep the video out of the others.
    for (const [index, { folder, name }] of destinations.slice(0, ready).entries()) {
      const fileName = outputFileName(name ?? title, (taken) => existsSync(join(folder, taken)));
      const output = join(folder, fileName);
      await rename(renderTempPath(job, index), output);
      outputs.push(output);
    }
  }
  return outputs;
}
