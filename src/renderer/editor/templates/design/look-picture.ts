import { firstWithCams } from '../../../../shared/facecams/blocks.ts';
import { facecamGeometry, type Rect } from '../../../../shared/facecams/geometry.ts';
import { clipUnderBlock } from '../../../../shared/facecams/lay-out-block.ts';
import { clipRect } from '../../../../shared/project/clip-rect.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { FACECAM_BAND, type FacecamBlock } from '../../../../shared/project/facecam.ts';
import type { Media } from '../../../../shared/project/media.ts';
import { sortedClips } from '../../../../shared/project/queries.ts';
import { ASPECT_RATIO } from '../../../../shared/project/settings.ts';

/** One look of a template, as a small drawing shows it. */
export interface LookPicture {
  /** Width over height. */
  ratio: number;
  /** A colour behind the video; null for the video's own blurred picture. */
  fill: string | null;
  /** May reach past the frame. */
  game: Rect;
  cams: Rect[];
}

/** Stands in for a cam where none is known. */
const STAND_IN_BLOCK: Pick<FacecamBlock, 'cams' | 'layout' | 'band' | 'start'> = {
  cams: [{ box: [0, 0, 0.25, 0.3], kind: 'boxed' }],
  layout: 'split',
  band: FACECAM_BAND.default,
  start: 0,
};
const STAND_IN_MEDIA: Media = {
  id: 'look-picture',
  path: 'look-picture',
  name: '',
  kind: 'video',
  duration: 0,
  width: 1920,
  height: 1080,
  hasAudio: false,
};

export function lookPicture(project: Project, withCam: boolean): LookPicture {
  const { aspect, fill, fillColor } = project.settings;
  const block = firstWithCams(project) ?? STAND_IN_BLOCK;
  const clip = (withCam && clipUnderBlock(project, block)) || sortedClips(project)[0];
  const known = project.media.find(({ id, width, height }) => id === clip?.mediaId && width > 0 && height > 0);
  const media = known ?? STAND_IN_MEDIA;
  const framing = { zoom: 1, x: 50, y: 50, ...clip, mediaId: media.id };
  const look = { ratio: ASPECT_RATIO[aspect], fill: fill === 'color' ? fillColor : null };
  if (withCam) {
    const { picture, cells } = facecamGeometry(aspect, block, framing, media.width / media.height);
    return { ...look, game: picture, cams: cells.map(({ rect }) => rect) };
  }
  const { x, y, w, h } = clipRect({ ...project, media: [media] }, framing);
  return { ...look, game: { x: x - w / 2, y: y - h / 2, w, h }, cams: [] };
}
