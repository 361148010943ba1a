import { stat } from 'node:fs/promises';
import { noteSyncState, syncState } from '../sync-state.ts';

const PLACEHOLDER = /^sync-image:([0-9a-f]{64})$/;

/** Stands in a travelling template for the path of a picture, which is this computer's own. */
export const placeholderOf = (digest: string) => `sync-image:${digest}`;
export const digestIn = (placeholder: string) => PLACEHOLDER.exec(placeholder)?.[1];

/** The placeholder of a picture that the account has, without a look at the file. */
export function knownPlaceholder(path: string): string | undefined {
  const { images } = syncState();
  const known = Object.hasOwn(images, path) ? images[path] : undefined;
  return known && placeholderOf(known.hash);
}

/** The digest under which the account has the file as it is now. */
export async function knownDigest(path: string): Promise<string | undefined> {
  const { images } = syncState();
  const known = Object.hasOwn(images, path) ? images[path] : undefined;
  if (!known) return undefined;
  const file = await stat(path).catch(() => undefined);
  return file?.size === known.size && file.mtimeMs === known.mtimeMs ? known.hash : undefined;
}

export function rememberPicture(path: string, { size, mtimeMs }: { size: number; mtimeMs: number }, hash: string) {
  noteSyncState({ images: { ...syncState().images, [path]: { size, mtimeMs, hash } } });
}
