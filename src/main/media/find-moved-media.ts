import { readdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { FoundMedia, LostMedia } from '../../bridge/channels/media.ts';
import { fileExists } from '../core/file-exists.ts';
import { thumbnailPath } from '../core/media-folders.ts';
import { toldLength } from '../tools/media-length.ts';
import { type MediaInfo, matchMovedFiles, probeMedia, sameMedia } from '../tools/media-probe.ts';
import { addThumbnail } from './import-media.ts';
import { mediaPathOf, registerMedia } from './media-files.ts';

/**
 * Takes the chosen file for one that was moved, when it can be the same, and looks beside it for the others by their
 * old names: folders move as a whole. From then on the found files are served under their old ids.
 */
export async function findMovedMedia(
  target: LostMedia,
  others: readonly LostMedia[],
  chosen: string,
): Promise<FoundMedia> {
  const info = await probeMedia(chosen);
  if (!info) return { status: 'unreadable' };
  if (!(await isSame(info, target))) return { status: 'different' };

  const found = new Map([[target.id, info], ...(await findBeside(dirname(chosen), target, others))]);
  registerMedia([...found].map(([id, { path }]) => ({ id, path })));
  for (const [id, info] of found) {
    if (!(await hasThumbnail(id))) await addThumbnail(id, info);
  }
  return { status: 'found', found: Object.fromEntries([...found].map(([id, { path, name }]) => [id, { path, name }])) };
}

async function findBeside(folder: string, target: LostMedia, others: readonly LostMedia[]) {
  const lost = new Map(others.filter(({ id }) => id !== target.id).map((media) => [media.id, media]));
  const oldPaths = [...lost.keys()].flatMap((id) => {
    const path = mediaPathOf(id);
    return path === undefined ? [] : [[id, path] as const];
  });
  const entries = await readdir(folder).catch(() => []);
  const found: [id: string, info: MediaInfo][] = [];
  for (const [id, name] of matchMovedFiles(entries, new Map(oldPaths))) {
    const info = await probeMedia(join(folder, name));
    const media = lost.get(id);
    if (info && media && (await isSame(info, media))) found.push([id, info]);
  }
  return found;
}

/** Older records hold the length that a file tells of itself. */
const isSame = async (info: MediaInfo, lost: LostMedia) =>
  sameMedia(info, lost) || sameMedia({ ...info, duration: await toldLength(info.path) }, lost);

async function hasThumbnail(mediaId: string): Promise<boolean> {
  const path = thumbnailPath(mediaId);
  return path !== undefined && (await fileExists(path));
}
