import { regroupCaptions } from '../edits/caption-track.ts';
import { usedMediaIds } from '../edits/relink-media.ts';
import { withWholeItems } from '../edits/whole-items.ts';
import type { Clip } from '../project/clip.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { keptList } from '../project/kept.ts';
import type { Media } from '../project/media.ts';
import { withNote } from '../project/note.ts';
import { arrangeTextTracks } from '../project/text-tracks.ts';
import { EPS, sourceEnd } from '../project/time.ts';
import type { TemplateVersion } from '../project/version.ts';
import type { Template } from '../templates/template.ts';
import { shownAs } from './shown-as.ts';
import { lookKey, versionParts } from './version-of.ts';

/** Merged by the rules below; every other field of a project is simply the clip's, whatever look it is shown in. */
const OWNED = new Set<string>([
  'settings',
  'texts',
  'overlays',
  'shapes',
  'media',
  'video',
  'facecams',
  'captions',
  'template',
  'versions',
]);

/**
 * Takes an edit that was made on a version back to the clip. What is the clip's own reaches every version; what
 * belongs to the look is kept for that look alone.
 */
export function mergeVersion(
  base: Project,
  before: Project,
  after: Project,
  template: Template,
  newId: () => string,
): Project {
  const merged = withPlainFields(base, before, after);
  const kept = versionParts(base, after, template.id);
  if (after.texts !== before.texts) merged.texts = ownItems(base.texts, after.texts, template.id);
  if (after.overlays !== before.overlays) merged.overlays = ownItems(base.overlays, after.overlays, template.id);
  if (after.shapes !== before.shapes) merged.shapes = ownItems(base.shapes, after.shapes, template.id);
  if (after.video !== before.video) merged.video = after.video.map((clip) => inOwnFraming(clip, base, before));
  merged.media = mergedMedia(merged, before, after, kept);
  if (after.facecams !== before.facecams) {
    merged.facecams = after.facecams.map((block) => inOwnLook(block, base, before, after));
  }
  if (after.captions !== before.captions) {
    merged.captions = regroupCaptions(after, { ...after, settings: base.settings }, newId).captions;
  }
  const key = lookKey(merged, template);
  // The first facecam brings the template's other look, and what was changed in this one shows there too.
  const isSameLook = key === lookKey(base, template);
  if (isSameLook && JSON.stringify(kept) !== JSON.stringify(versionParts(base, before, template.id))) {
    merged.versions = { ...base.versions, [key]: kept };
  }
  // The note shows in the clip's own title too, and in those of its other versions.
  const noted = after.note === before.note ? merged : withNote(merged, after.note);
  const whole = withWholeItems(base, noted);
  return whole.texts === base.texts ? whole : arrangeTextTracks(whole);
}

function withPlainFields(base: Project, before: Project, after: Project): Project {
  const merged: Project = { ...base };
  for (const key of new Set([...Object.keys(before), ...Object.keys(after)]) as Set<keyof Project>) {
    if (OWNED.has(key) || before[key] === after[key]) continue;
    if (key in after) Object.assign(merged, { [key]: after[key] });
    else Reflect.deleteProperty(merged, key);
  }
  return merged;
}

/** The clip's items: those that templates added as they are, the user's own as edited, and then the new ones. */
function ownItems<Item extends { id: string; fromTemplate: string | null }>(
  base: readonly Item[],
  edited: readonly Item[],
  templateId: string,
): Item[] {
  const own = new Map(edited.filter((item) => item.fromTemplate !== templateId).map((item) => [item.id, item]));
  const known = new Set(base.map(({ id }) => id));
  return [
    ...base.flatMap((item) => (item.fromTemplate === null ? (own.get(item.id) ?? []) : [item])),
    ...[...own.values()].filter(({ id }) => !known.has(id)),
  ];
}

/** Files that were removed go, new ones come, and so do those of the look that the clip's own items now show. */
function mergedMedia(merged: Project, before: Project, after: Project, kept: TemplateVersion): Media[] {
  const isIn = (media: readonly Media[], id: string) => media.some((each) => each.id === id);
  const used = usedMediaIds(merged);
  const isOwn = ({ id }: Media) => used.has(id) || !(isIn(before.media, id) || isIn(kept.media, id));
  return keptList(merged.media, [
    ...merged.media.filter(({ id }) => isIn(after.media, id)),
    ...after.media.filter((media) => !isIn(merged.media, media.id) && isOwn(media)),
  ]);
}

/** A clip keeps the framing that it has outside the version, and so does a part cut off it. */
function inOwnFraming(clip: Clip, base: Project, before: Project): Clip {
  const whole =
    before.video.find((other) => other.id === clip.id) ?? before.video.find((other) => isPartOf(clip, other));
  const own = base.video.find(({ id }) => id === (whole?.id ?? clip.id));
  return own ? { ...clip, zoom: own.zoom, x: own.x, y: own.y } : clip;
}

function isPartOf(clip: Clip, whole: Clip): boolean {
  return (
    clip.mediaId === whole.mediaId &&
    clip.in >= whole.in - EPS &&
    sourceEnd(clip) <= sourceEnd(whole) + EPS &&
    clip.zoom === whole.zoom &&
    clip.x === whole.x &&
    clip.y === whole.y
  );
}

/** A facecam block keeps its layout outside the version, and so does a part cut off it. */
function inOwnLook(block: FacecamBlock, base: Project, before: Project, after: Project): FacecamBlock {
  const source = shownAs(block, before, after);
  const own = source && base.facecams.find(({ id }) => id === source.id);
  if (!own) return block;
  const cams = block.cams.map(({ place: _, ...cam }, index) => {
    const place = own.cams[index]?.place;
    return place ? { ...cam, place } : cam;
  });
  const suggested = block.suggested === source.suggested ? own.suggested : block.suggested;
  return { ...block, layout: own.layout, band: own.band, cams, suggested };
}
