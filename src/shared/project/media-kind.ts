import { MEDIA_KINDS, type MediaKind } from './media.ts';

/** The files that can be opened, by their extensions. */
export const MEDIA_EXTENSIONS: Readonly<Record<MediaKind, readonly string[]>> = {
  video: ['mp4', 'mov', 'mkv', 'webm', 'm4v', 'ts'],
  audio: ['mp3', 'wav', 'm4a', 'aac', 'ogg', 'flac', 'opus'],
  image: ['png', 'jpg', 'jpeg', 'webp', 'gif'],
};

export function mediaKindOf(path: string): MediaKind | undefined {
  const extension = path.match(/\.([a-z0-9]+)$/i)?.[1]?.toLowerCase() ?? '';
  return MEDIA_KINDS.find((kind) => MEDIA_EXTENSIONS[kind].includes(extension));
}

/** The last part of a path of any system. */
export const fileNameOf = (path: string) => path.slice(Math.max(path.lastIndexOf('/'), path.lastIndexOf('\\')) + 1);
