import { DEFAULT_SETTINGS } from '../project/settings.ts';
import { NO_BADGE } from './badge.ts';
import type { CamLook, Template, TemplateItem } from './template.ts';
import type { TemplateImage } from './template-image.ts';

/** Records for tests, which name only the fields that they are about. */

export function sampleTemplate(given: Partial<Template> = {}): Template {
  return {
    id: 'template',
    name: 'Template',
    favorite: false,
    ...NO_BADGE,
    updatedAt: 1,
    look: DEFAULT_SETTINGS,
    images: [],
    texts: [],
    shapes: [],
    withCam: null,
    ...given,
  };
}

export function sampleCamLook(given: Partial<CamLook> = {}): CamLook {
  const { look, images, texts, shapes } = sampleTemplate();
  return { look, images, texts, shapes, layout: 'split', band: 35, places: [], ...given };
}

export function sampleImage(given: Partial<TemplateImage> = {}): TemplateImage {
  return {
    path: '/templates/template/logo.png',
    name: 'logo.png',
    width: 200,
    height: 100,
    x: 50,
    y: 10,
    w: 20,
    h: 10,
    rotation: 0,
    opacity: 1,
    timing: { whole: true },
    ...given,
  };
}

/** A text or a shape as a template keeps it, for the whole clip. */
export function sampleItem(item: object): TemplateItem {
  const { id: _, start: __, duration: ___, fromTemplate: ____, ...fields } = item as Record<string, unknown>;
  return { item: fields, timing: { whole: true } };
}
