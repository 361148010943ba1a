import { isWhole, wholeEnd } from '../../shared/edits/whole-items.ts';
import type { Framing } from '../../shared/project/clip.ts';
import type { Item, Project } from '../../shared/project/document.ts';
import { FACECAM_BAND, type TemplateFacecam } from '../../shared/project/facecam.ts';
import type { Graphic } from '../../shared/project/layer-rows.ts';
import { isFootage, sortedClips } from '../../shared/project/queries.ts';
import { NO_BADGE } from '../../shared/templates/badge.ts';
import { LookSchema } from '../../shared/templates/look.ts';
import type { CamLook, Template, TemplateItem } from '../../shared/templates/template.ts';
import type { TemplateImage, TemplateTiming } from '../../shared/templates/template-image.ts';
import { usesFacecam } from '../../shared/templates/template-look.ts';

/** The path of the template's own copy, by the id of the picture in the project. */
type Pictures = ReadonlyMap<string, string>;

type Look = Pick<Template, 'look' | 'images' | 'texts' | 'shapes'>;

const TEMPLATE_ITEM_OWN_KEYS = [
  'id',
  'start',
  'duration',
  'fromTemplate',
  'followClipId',
  'wordsUnderNote',
  'givenDuration',
];

/** Makes a template of the project designed for clips without a facecam, and the one for clips with one. */
export function makeTemplate(
  id: string,
  name: string,
  project: Project,
  pictures: Pictures,
  now: number,
  camProject?: Project,
  facecam?: TemplateFacecam,
): Template {
  const plain = projectLook(project, pictures);
  const camSource = camProject ?? (usesFacecam(project) ? project : undefined);
  const withCam = camSource ? { ...projectLook(camSource, pictures), ...facecamLook(camSource) } : null;
  return { id, name, favorite: false, ...NO_BADGE, updatedAt: now, ...plain, withCam, ...(facecam && { facecam }) };
}

function projectLook(project: Project, pictures: Pictures): Look {
  const end = wholeEnd(project);
  const framing = project.settings.videoScale === 'manual' ? firstFraming(project) : undefined;
  const asItem = (item: Project['texts' | 'shapes'][number]): TemplateItem => ({
    item: templateItemFields(item),
    timing: clipTiming(item, end),
  });
  return {
    // Reading the settings as a look keeps its fields only, and in its order.
    look: LookSchema.parse({ ...project.settings, ...(framing && { framing }) }),
    images: imagesOf(project, pictures, end),
    texts: project.texts.map(asItem),
    shapes: project.shapes.map(asItem),
  };
}

/** Video layers, and pictures without a copy of the template's own, are left out. */
function imagesOf(project: Project, pictures: Pictures, end: number): TemplateImage[] {
  return project.overlays.flatMap((overlay) => {
    const media = project.media.find(({ id }) => id === overlay.mediaId);
    const path = pictures.get(overlay.mediaId);
    if (media?.kind !== 'image' || path === undefined) return [];
    const { name, width, height } = media;
    const { x, y, w, h, rotation, opacity, crop } = overlay;
    const timing = clipTiming(overlay, end);
    return [{ path, name, width, height, x, y, w, h, rotation, opacity, ...(crop && { crop }), timing }];
  });
}

/** What a text or a shape is like, without what only an item of a project has. */
function templateItemFields(item: Item): Record<string, unknown> {
  return Object.fromEntries(Object.entries(item).filter(([key]) => !TEMPLATE_ITEM_OWN_KEYS.includes(key)));
}

function clipTiming(item: Graphic, end: number): TemplateTiming {
  return isWhole(item, end) ? { whole: true } : { whole: false, start: item.start, duration: item.duration };
}

function firstFraming(project: Project): Framing | undefined {
  const clip = sortedClips(project).find((clip) => isFootage(project, clip));
  return clip && { zoom: clip.zoom, x: clip.x, y: clip.y };
}

function facecamLook(project: Project): Pick<CamLook, 'layout' | 'band' | 'places'> {
  const block = project.facecams.find(({ suggested, cams }) => !suggested && cams.length > 0);
  if (!block) return { layout: 'split', band: FACECAM_BAND.default, places: [] };
  const { layout, band, cams } = block;
  return { layout, band, places: layout === 'free' ? cams.map(({ place }) => place ?? null) : [] };
}
