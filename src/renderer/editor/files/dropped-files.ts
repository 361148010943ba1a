import type { ImportedMedia } from '../../../bridge/channels/media.ts';
import type { Project } from '../../../shared/project/document.ts';
import { fileNameOf, MEDIA_EXTENSIONS } from '../../../shared/project/media-kind.ts';
import { findItem } from '../../../shared/project/queries.ts';
import type { FileDrop } from '../../../shared/reports/file-drop.ts';

type DroppedFile = FileDrop['files'][number];

/** What became of each dropped file, without its name, for the activity log. */
export function droppedFiles(
  paths: readonly string[],
  { items, refused }: Pick<ImportedMedia, 'items' | 'refused'>,
  /** The project after placing them, and the item made of each file that was read. */
  placed?: { project: Project; ids: readonly string[] },
): DroppedFile[] {
  return paths.map((path) => {
    const index = items.findIndex((item) => item.path === path);
    const isRefused = refused.some(({ name }) => name === fileNameOf(path));
    const kind = items[index]?.kind ?? (isRefused ? 'refused' : 'unread');
    const file: DroppedFile = { ext: extensionOf(path), kind };
    if (!placed) return file;
    const found = findItem(placed.project, placed.ids[index] ?? '');
    return { ...file, landed: found ? { lane: found.lane, start: found.item.start } : 'nowhere' };
  });
}

/** In lower case; what is no media file is only called "other". */
export function extensionOf(path: string): string {
  const extension = /.\.([^.]*)$/.exec(fileNameOf(path))?.[1]?.toLowerCase() ?? '';
  const isKnown = extension === '' || Object.values(MEDIA_EXTENSIONS).flat().includes(extension);
  return isKnown ? extension : 'other';
}
