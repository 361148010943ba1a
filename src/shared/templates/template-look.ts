import type { Project } from '../project/document.ts';
import { type Cam, FACECAM_BAND } from '../project/facecam.ts';
import type { Span } from '../project/time.ts';
import type { CamLook, Template } from './template.ts';
import type { TemplateTiming } from './template-image.ts';

/** The look of a template for clips with or without a facecam in use. */
export function lookOf(template: Template, withCam: boolean): CamLook {
  if (withCam && template.withCam) return template.withCam;
  const { look, images, texts, shapes } = template;
  return { look, images, texts, shapes, layout: 'split', band: FACECAM_BAND.default, places: [] };
}

/** Whether a facecam shows anywhere; a mere proposal does not. */
export function usesFacecam(project: Project): boolean {
  return project.facecams.some((block) => !block.suggested && block.cams.length > 0);
}

interface Place extends Span {
  /** For an item that is not for the whole clip. */
  givenDuration?: number;
}

/** When an item shows on a clip whose video ends at a time; one for the whole clip has no place on an empty one. */
export function place(timing: TemplateTiming, end: number): Place | undefined {
  if (!timing.whole) return { start: timing.start, duration: timing.duration, givenDuration: timing.duration };
  return end > 0 ? { start: 0, duration: end } : undefined;
}

export function withPlaces(cams: readonly Cam[], places: CamLook['places']): Cam[] {
  return cams.map((cam, index) => {
    const place = places[index];
    return place ? { ...cam, place } : cam;
  });
}
