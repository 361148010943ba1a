import { clamp } from '../clamp.ts';
import type { Project } from '../project/document.ts';
import { type Cam, FACECAM_BAND, type FacecamBlock } from '../project/facecam.ts';
import { keptList, patched } from '../project/kept.ts';
import { isUnder, overlaps } from '../project/time.ts';

/** Where a streamer's cam usually is: near the top left corner of the picture. */
export const USUAL_CAM_PLACE: Cam['box'] = [0, 0.06, 0.25, 0.34];
/** Width and height of a usual cam, as shares of the picture. */
export const USUAL_CAM_SIZE = { w: 0.25, h: 0.28 } as const;

/** The cam itself, without its place in the free layout or the detector's score. */
export function plainCam({ box, kind }: Pick<Cam, 'box' | 'kind'>): Cam {
  return { box, kind };
}

/**
 * Whether the user can take a block up or leave it. A look without facecams marks those of the clip as suggested too,
 * only to hide them: they are in other files.
 */
export const isOffered = ({ template }: Project, { suggested }: FacecamBlock): boolean =>
  suggested && template?.facecam !== 'without';

/** The block in effect at a time. A proposal has an effect only while it is previewed. */
export function facecamAt(project: Project, time: number, previewedId?: string): FacecamBlock | undefined {
  const isShown = (block: FacecamBlock) => !block.suggested || (block.id === previewedId && isOffered(project, block));
  return project.facecams.find((block) => isShown(block) && isUnder(block, time));
}

/** The block that tells how a template lays cams out. */
export const firstWithCams = (project: Project): FacecamBlock | undefined =>
  project.facecams.find(({ cams }) => cams.length > 0);

/** Puts one cam over a whole clip that has no block yet. */
export function addFacecamOver(project: Project, clipId: string, box: Cam['box'], id: string): Project {
  const clip = project.video.find((clip) => clip.id === clipId);
  if (!clip || project.facecams.some((block) => overlaps(block, clip))) return project;
  const { start, duration } = clip;
  const block: FacecamBlock = {
    id,
    start,
    duration,
    cams: [{ box, kind: 'boxed' }],
    found: [],
    layout: 'split',
    band: FACECAM_BAND.default,
    suggested: false,
  };
  return { ...project, facecams: [...project.facecams, block] };
}

export function updateFacecam(project: Project, id: string, patch: Partial<FacecamBlock>): Project {
  const { band } = patch;
  const held = band === undefined ? patch : { ...patch, band: clamp(band, FACECAM_BAND.least, FACECAM_BAND.most) };
  const facecams = project.facecams.map((block) => (block.id === id ? patched(block, held) : block));
  return patched(project, { facecams: keptList(project.facecams, facecams) });
}
