import { randomUUID } from 'node:crypto';
import { open } from 'node:fs/promises';
import type { ImportedMedia } from '../../bridge/channels/media.ts';
import type { Media } from '../../shared/project/media.ts';
import { fileNameOf, mediaKindOf } from '../../shared/project/media-kind.ts';
import { thumbnailPath, thumbnailsFolder } from '../core/media-folders.ts';
import { makeThumbnail, readWaveform } from '../tools/media-pictures.ts';
import { type MediaInfo, probeMedia } from '../tools/media-probe.ts';
import { ensureFolder } from '../tools/own-temp.ts';
import { isAnimatedWebp, isAvif, WEBP_HEADER_BYTES } from '../tools/picture-marks.ts';
import { sourceOf } from './capture-sources.ts';
import { registerMedia } from './media-files.ts';
import { keepAvifAsPng } from './pasted-picture.ts';

/** Draws the small picture of a video or picture. */
export async function addThumbnail(mediaId: string, info: MediaInfo) {
  const path = thumbnailPath(mediaId);
  if (!path || info.kind === 'audio') return;
  await ensureFolder(thumbnailsFolder);
  await makeThumbnail(info, path);
}

/** Makes media items of files. */
export async function importMedia(paths: readonly string[]): Promise<ImportedMedia> {
  const items: Media[] = [];
  const refused: ImportedMedia['refused'][number][] = [];
  const unread: string[] = [];
  for (const path of paths) {
    const start = await firstBytes(path);
    if (mediaKindOf(path) === 'image' && isAnimatedWebp(start)) {
      refused.push({ name: fileNameOf(path), why: 'animated-webp' });
      continue;
    }
    const file = isAvif(start) ? await keepAvifAsPng(path) : path;
    const info = file && (await probeMedia(file));
    if (info) items.push(await mediaItem(info));
    else unread.push(fileNameOf(path));
  }
  return { items, refused, unread };
}

export const mediaItemsOf = async (paths: readonly string[]) => (await importMedia(paths)).items;

async function mediaItem(info: MediaInfo): Promise<Media> {
  const id = randomUUID();
  const [waveform] = await Promise.all([info.hasAudio ? readWaveform(info) : [], addThumbnail(id, info)]);
  const source = sourceOf(info.path);
  const item = { id, ...info, ...(waveform.length > 0 && { waveform }), ...(source && { source }) };
  registerMedia([item]);
  return item;
}

/** None of a file that can't be read: the probe finds that out too. */
async function firstBytes(path: string): Promise<Uint8Array> {
  try {
    const file = await open(path);
    try {
      const { buffer, bytesRead } = await file.read(Buffer.alloc(WEBP_HEADER_BYTES), 0, WEBP_HEADER_BYTES, 0);
      return buffer.subarray(0, bytesRead);
    } finally {
      await file.close();
    }
  } catch {
    return new Uint8Array();
  }
}
