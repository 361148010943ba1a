import { z } from 'zod';
import { regroupCaptions } from '../edits/caption-track.ts';
import { scaleVideo } from '../edits/scale-video.ts';
import { updateSettings } from '../edits/update-settings.ts';
import { withBlocks } from '../offcuts/offcut-edits.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock, TemplateFacecam } from '../project/facecam.ts';
import type { Media } from '../project/media.ts';
import { noteText, showingNote } from '../project/note.ts';
import type { Overlay } from '../project/overlay.ts';
import { videoEnd } from '../project/queries.ts';
import { type ProjectSettings, settingsFields } from '../project/settings.ts';
import { type Shape, ShapeSchema } from '../project/shape.ts';
import { parseTextItem, type TextItem } from '../project/text-item.ts';
import { arrangeTextTracks } from '../project/text-tracks.ts';
import type { Span } from '../project/time.ts';
import { repairFields } from '../repair.ts';
import type { TemplateLook } from './look.ts';
import type { Template, TemplateItem } from './template.ts';
import type { TemplateImage } from './template-image.ts';
import { lookOf, place, usesFacecam, withPlaces } from './template-look.ts';

/**
 * Puts on the look that fits the project's use of facecams, in place of what other templates added. New ids are
 * drawn in a fixed order, since the versions that a clip keeps are matched by them. In the template editor
 * (design) the texts keep their own words.
 */
export function restyle(
  project: Project,
  template: Template,
  newId: () => string,
  facecam?: TemplateFacecam,
  design = false,
): Project {
  const withCam = usesFacecam(project);
  const { look, images, texts, shapes, layout, band, places } = lookOf(template, withCam);
  const styled = updateSettings(project, settingsOf(look, project.settings));
  const end = videoEnd(project);
  const mark = { fromTemplate: template.id };

  const pictures = placeImages(project.media, images, end, newId, template.id);
  const newTexts = placed(texts, end, newId, (item) => parseTextItem({ ...item, followClipId: null, ...mark }));
  const newShapes = placed(shapes, end, newId, (item) => ShapeSchema.safeParse({ ...item, ...mark }).data);

  const laidOut = (block: FacecamBlock) => ({ ...block, layout, band, cams: withPlaces(block.cams, places) });
  const next: Project = {
    ...styled,
    media: [...project.media, ...pictures.media],
    overlays: [...styled.overlays.filter(isOwn), ...pictures.overlays],
    texts: [...project.texts.filter(isOwn), ...(design ? newTexts : withNoteText(newTexts, template.id, project.note))],
    shapes: [...project.shapes.filter(isOwn), ...newShapes],
    facecams: withCam ? project.facecams.map(laidOut) : project.facecams,
    offcuts: withCam ? withBlocks(project.offcuts, laidOut) : project.offcuts,
    template: { id: template.id, withCam, ...(facecam && { facecam }) },
  };
  const framed = scaleVideo(next, look.videoScale, look.framing);
  return regroupCaptions(project, arrangeTextTracks(framed), newId);
}

/** Of a template's texts, one shows the clip's note. */
export function withNoteText(texts: readonly TextItem[], templateId: string, note: string | null): TextItem[] {
  const chosen = noteText(texts.filter(({ fromTemplate }) => fromTemplate === templateId));
  return texts.map((text) => {
    if (text !== chosen) return text;
    const marked = { ...text, fillsWithNote: true };
    return note === null ? marked : showingNote(marked, note);
  });
}

/** A look can hold values that would keep the project from ever being saved again; those the project keeps. */
function settingsOf(look: TemplateLook, settings: ProjectSettings): ProjectSettings {
  return repairFields(z.object(settingsFields), { ...look, autoLoudness: true }, settings);
}

const isOwn = (item: { fromTemplate: string | null }) => item.fromTemplate === null;

/** Each item that has its time gets an id, and is left out if the project could not hold it. */
function placed<Item extends TextItem | Shape>(
  items: readonly TemplateItem[],
  end: number,
  newId: () => string,
  read: (fields: Record<string, unknown> & Span) => Item | undefined,
): Item[] {
  return items.flatMap(({ item, timing }) => {
    const span = place(timing, end);
    if (!span) return [];
    return read({ ...item, id: newId(), ...span }) ?? [];
  });
}

function placeImages(
  known: readonly Media[],
  images: readonly TemplateImage[],
  end: number,
  newId: () => string,
  templateId: string,
): { media: Media[]; overlays: Overlay[] } {
  const media: Media[] = [];
  const overlays: Overlay[] = [];
  for (const { path, name, width, height, timing, ...look } of images) {
    const span = place(timing, end);
    if (!span) continue;
    let picture = [...known, ...media].find((media) => media.path === path);
    if (!picture) {
      picture = { id: newId(), path, name, kind: 'image', duration: 0, width, height, hasAudio: false };
      media.push(picture);
    }
    overlays.push({ id: newId(), mediaId: picture.id, ...span, ...look, fromTemplate: templateId });
  }
  return { media, overlays };
}
