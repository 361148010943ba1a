import type { Media } from '../../shared/project/media.ts';
import { fileExists } from '../core/file-exists.ts';
import { inTime } from '../core/in-time.ts';

/** The page names files by media ids alone. This knows where they are, for the projects and imports of this run. */
const paths = new Map<string, string>();
/** What the preview plays in place of files that it can't play, by the same ids. */
const copies = new Map<string, string>();

export function registerMedia(media: readonly Pick<Media, 'id' | 'path'>[]) {
  for (const { id, path } of media) {
    if (paths.get(id) !== path) copies.delete(id);
    paths.set(id, path);
  }
}

export const mediaPathOf = (id: string): string | undefined => paths.get(id);

/** On a drive that has gone each question keeps a thread for ever: the page asks whenever the user comes back to it. */
const unanswered = new Map<string, Promise<boolean>>();

function isThere(path: string): Promise<boolean> {
  const answer = unanswered.get(path) ?? fileExists(path).finally(() => unanswered.delete(path));
  unanswered.set(path, answer);
  return inTime(answer, false);
}

/** Those whose file was known and is gone, perhaps with its drive. */
export async function missingMediaIds(ids: readonly string[]): Promise<string[]> {
  const isMissing = await Promise.all(
    ids.map(async (id) => {
      const path = paths.get(id);
      return path !== undefined && !(await isThere(path));
    }),
  );
  return ids.filter((_, place) => isMissing[place]);
}

export const mediaCopyOf = (id: string): string | undefined => copies.get(id);

/** A copy counts until its media item gets another file. */
export function setMediaCopy(id: string, path: string) {
  if (paths.has(id)) copies.set(id, path);
}

export const allMediaCopies = (): string[] => [...copies.values()];
