import { randomUUID } from 'node:crypto';
import { copyFile, cp, mkdir, stat } from 'node:fs/promises';
import { basename, isAbsolute, join, relative, resolve, sep } from 'node:path';
import type { Project } from '../../shared/project/document.ts';
import { SafeIdSchema } from '../../shared/project/fields.ts';
import type { Template } from '../../shared/templates/template.ts';
import { inUserData } from '../core/user-data.ts';

/** Each template owns copies of its pictures. They stay when it goes: clips that wear it go on showing them. */
export const templateFolder = (id: string) => inUserData('templates', SafeIdSchema.parse(id));

/** Copies the projects' pictures for a template; answers the path of each copy by the picture's id. */
export async function copyTemplatePictures(id: string, projects: readonly Project[]): Promise<Map<string, string>> {
  const folder = templateFolder(id);
  await mkdir(folder, { recursive: true, mode: 0o700 });
  const copies = new Map<string, string>();
  for (const { overlays, media } of projects) {
    for (const { mediaId } of overlays) {
      const picture = media.find((media) => media.id === mediaId);
      if (picture?.kind !== 'image' || copies.has(mediaId)) continue;
      copies.set(mediaId, placeWithin(folder, picture.path) ? picture.path : await copyInto(folder, picture.path));
    }
  }
  return copies;
}

async function copyInto(folder: string, path: string): Promise<string> {
  // A copy of another template's copy would get a longer name each time, until no file can have it.
  const name = basename(path).replace(/^([0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}-)+/, '');
  const copy = join(folder, `${randomUUID()}-${name}`);
  await copyFile(path, copy);
  return copy;
}

/** Where in the folder the file lies, if it does. */
function placeWithin(folder: string, path: string): string | undefined {
  const place = relative(resolve(folder), resolve(path));
  const isOutside = place === '' || place === '..' || place.startsWith(`..${sep}`) || isAbsolute(place);
  return isOutside ? undefined : place;
}

/** Gives a template under a new id the same pictures, as copies of its own. */
export async function withCopiedPictures(template: Template, id: string): Promise<Template> {
  const [from, to] = [templateFolder(template.id), templateFolder(id)];
  const hasFolder = await stat(from).then(
    () => true,
    (error: NodeJS.ErrnoException) => {
      if (error.code !== 'ENOENT') throw error;
      return false;
    },
  );
  if (hasFolder) await cp(from, to, { recursive: true });
  const moved = (images: Template['images']) =>
    images.map((image) => {
      const place = placeWithin(from, image.path);
      return place === undefined ? image : { ...image, path: join(to, place) };
    });
  const { withCam } = template;
  return {
    ...template,
    id,
    images: moved(template.images),
    withCam: withCam && { ...withCam, images: moved(withCam.images) },
  };
}
