import { readdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { ClipRecord } from '../../shared/clips/clips-document.ts';
import { clipFramePath } from '../core/media-folders.ts';
import { inUserData } from '../core/user-data.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { makeClipFrames } from './clip-frames.ts';
import { changeClips, loadClips } from './clips-store.ts';

/** So long a removed clip can come back. */
const KEPT_MS = 30 * 24 * 3_600_000;

/**
 * Deletes the files of clips that were removed long ago, and draws missing pictures of the others. A file that
 * another project or a render still needs stays until the next start at least.
 */
export async function expireRemovedClips(filesOfRenders: () => Promise<readonly string[]>, now = Date.now()) {
  const isExpired = ({ removedAt }: ClipRecord) => removedAt !== null && now - removedAt >= KEPT_MS;
  const { clips } = await loadClips();
  void makeClipFrames(clips.filter(({ removedAt }) => removedAt === null));
  const expired = clips.filter(isExpired);
  if (expired.length === 0) return;

  const needed = new Set(await filesOfRenders());
  for (const { path } of await clipsInOtherProjects(expired)) needed.add(path);
  // The user may have brought one back meanwhile.
  const deleted: ClipRecord[] = [];
  await changeClips((clips) =>
    clips.filter((clip) => {
      const goes = isExpired(clip) && !needed.has(clip.path);
      if (goes) deleted.push(clip);
      return !goes;
    }),
  );
  for (const path of deleted.flatMap(({ id, path }) => [path, clipFramePath(id)])) await rm(path).catch(() => {});
}

/** Looks for their files in the text of every stored project: that finds them in one that can't be opened too. */
async function clipsInOtherProjects(clips: readonly ClipRecord[]): Promise<Set<ClipRecord>> {
  const found = new Set<ClipRecord>();
  const folder = await ensureFolder(inUserData('projects'));
  const names = await readdir(folder);
  for (const name of names.filter((name) => name.endsWith('.json'))) {
    const text = await readFile(join(folder, name), 'utf8');
    for (const clip of clips) {
      if (name !== `${clip.projectId}.json` && text.includes(JSON.stringify(clip.path))) found.add(clip);
    }
  }
  return found;
}
