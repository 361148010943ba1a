import { createHash } from 'node:crypto';
import { stat } from 'node:fs/promises';
import type { Template } from '../../../shared/templates/template.ts';
import { type PathMapping, picturesOf } from '../records/items.ts';
import { askSync } from '../sync-request.ts';
import { knownDigest, placeholderOf, rememberPicture } from './known-pictures.ts';
import { pictureToSend } from './picture-to-send.ts';

/** Gives the account the pictures of templates that it doesn't have; answers under which names it has them. */
export async function sendPictures(token: string, templates: readonly Template[]): Promise<PathMapping> {
  const names = new Map(templates.flatMap(picturesOf).map(({ path, name }) => [path, name]));
  const placeholders = new Map<string, string>();
  for (const [path, name] of names) {
    const digest = (await knownDigest(path)) ?? (await sendPicture(token, path, name));
    if (digest) placeholders.set(path, placeholderOf(digest));
  }
  return (path) => placeholders.get(path);
}

/** Without a picture that can be sent, its template waits for the next time. */
async function sendPicture(token: string, path: string, name: string): Promise<string | undefined> {
  const file = await stat(path).catch(() => null);
  const bytes = file && (await pictureToSend(path).catch(() => null));
  if (!file || !bytes) return undefined;
  const digest = createHash('sha256').update(bytes).digest('hex');
  const answer = await askSync(token, `/v1/sync/images/${digest}`, { method: 'PUT', bytes: new Uint8Array(bytes) });
  if (!answer.ok) {
    console.warn(`[sync] image not sent (${answer.status}):`, name);
    return undefined;
  }
  rememberPicture(path, file, digest);
  return digest;
}
