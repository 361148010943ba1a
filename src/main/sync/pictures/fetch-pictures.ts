import { createHash } from 'node:crypto';
import { mkdir, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { SYNC_IMAGE_MAX_BYTES } from '../../../shared/sync/sync-record.ts';
import type { Template } from '../../../shared/templates/template.ts';
import { bodyUpTo } from '../../core/body-up-to.ts';
import { templateFolder } from '../../templates/template-pictures.ts';
import { PICTURE_ENDINGS, pictureType } from '../../tools/picture-marks.ts';
import { picturesOf, withPicturePaths } from '../records/items.ts';
import { askSync } from '../sync-request.ts';
import { syncState } from '../sync-state.ts';
import { digestIn, knownDigest, rememberPicture } from './known-pictures.ts';

/** Templates of the account with their pictures on this computer, by id; those whose pictures can't be had are missing. */
export async function fetchPictures(token: string, templates: readonly Template[]): Promise<Map<string, Template>> {
  const placed = new Map<string, Template>();
  for (const template of templates) {
    const paths = new Map<string, string>();
    for (const { path: placeholder } of picturesOf(template)) {
      if (paths.has(placeholder)) continue;
      const path = await placePicture(token, template.id, digestIn(placeholder));
      if (path === undefined) break;
      paths.set(placeholder, path);
    }
    const ours = withPicturePaths(template, (placeholder) => paths.get(placeholder));
    if (ours) placed.set(template.id, ours);
  }
  return placed;
}

async function placePicture(token: string, id: string, digest: string | undefined): Promise<string | undefined> {
  if (!digest) return undefined;
  const folder = templateFolder(id);
  for (const [path, { hash }] of Object.entries(syncState().images)) {
    if (hash === digest && dirname(path) === folder && (await knownDigest(path)) === digest) return path;
  }
  const answer = await askSync(token, `/v1/sync/images/${digest}`);
  if (answer.status === 404) {
    console.warn(`[sync] template ${id}: an image isn't on the server`);
    return undefined;
  }
  if (!answer.ok) throw new Error(`sync image fetch: ${answer.status}`);
  const bytes = await bodyUpTo(SYNC_IMAGE_MAX_BYTES, answer);
  const type = bytes && pictureType(bytes);
  if (!type || createHash('sha256').update(bytes).digest('hex') !== digest) return undefined;
  const path = join(folder, `${digest}.${PICTURE_ENDINGS[type]}`);
  await mkdir(folder, { recursive: true, mode: 0o700 });
  await writeFile(path, bytes);
  rememberPicture(path, await stat(path), digest);
  return path;
}
