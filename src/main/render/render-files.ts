import { existsSync } from 'node:fs';
import { copyFile, mkdir, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { groupOutputFolder } from '../../shared/accounts/group-files.ts';
import { outputFileName } from '../../shared/queue/output-name.ts';
import type { QueueJob, RenderDestination } from '../../shared/queue/queue-document.ts';
import { accountsNow } from '../accounts/accounts-store.ts';
import { currentSettings } from '../core/settings.ts';
import { inUserData } from '../core/user-data.ts';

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

/** The hidden file that a render writes until it is whole. */
export function renderTempPath({ id, destinations }: Pick<QueueJob, 'id' | 'destinations'>): string {
  return join(destinations[0]?.folder ?? tmpdir(), `.strovia-render-${id}.mp4`);
}

/** What an unfinished render has left in any of its folders. */
export async function removeRenderTemps({ id, destinations }: Pick<QueueJob, 'id' | 'destinations'>): Promise<void> {
  const files = destinations.map((destination) => renderTempPath({ id, destinations: [destination] }));
  await Promise.all(files.map((file) => rm(file, { force: true }).catch(() => {})));
}

/** Gives the finished video its name in each destination. No folder shows a file that is not whole. */
export async function placeOutputs({ id, destinations, title }: QueueJob): Promise<string[]> {
  const outputs: string[] = [];
  for (const destination of destinations) {
    const { folder, name } = destination;
    const temporary = renderTempPath({ id, destinations: [destination] });
    await mkdir(folder, { recursive: true });
    if (outputs[0]) await copyFile(outputs[0], temporary);
    const output = join(
      folder,
      outputFileName(name ?? title, (fileName) => existsSync(join(folder, fileName))),
    );
    await rename(temporary, output);
    outputs.push(output);
  }
  return outputs;
}
