import type { Project } from '../project/document.ts';
import type { FacecamBlock, FacecamLayout } from '../project/facecam.ts';
import { sourceAspect } from '../project/media.ts';
import { clipAt } from '../project/queries.ts';
import { freeLayout } from './geometry.ts';

/** A block may begin a hair before its clip. */
const SLACK = 0.001;

export const clipUnderBlock = (project: Project, { start }: Pick<FacecamBlock, 'start'>) =>
  clipAt(project, start + SLACK);

/** Gives a block another layout. Cams that become free stay where they show. */
export function layOutBlock(project: Project, block: FacecamBlock, layout: FacecamLayout): FacecamBlock {
  if (layout !== 'free' || block.layout === 'free') return { ...block, layout };
  const clip = clipUnderBlock(project, block);
  const media = project.media.find(({ id }) => id === clip?.mediaId);
  return { ...block, ...freeLayout(project.settings.aspect, block, sourceAspect(media)) };
}
