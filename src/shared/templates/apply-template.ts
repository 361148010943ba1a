import { withBlocks, withoutBlocks } from '../offcuts/offcut-edits.ts';
import type { Project } from '../project/document.ts';
import type { FacecamBlock } from '../project/facecam.ts';
import { overlaps } from '../project/time.ts';
import { restyle } from './restyle.ts';
import { facecamChoice, type Template } from './template.ts';

/** Puts a template on a clip: its choice decides whether the clip's facecams stay. */
export function applyTemplate(project: Project, template: Template, newId: () => string): Project {
  const choice = facecamChoice(template);
  const facecams = choice === 'without' ? [] : project.facecams.map(inUse);
  const facecamsChecked = choice === 'without' ? project.facecamsChecked : stillChecked(project, facecams);
  const offcuts = choice === 'without' ? withoutBlocks(project.offcuts) : withBlocks(project.offcuts, inUse);
  return restyle({ ...project, facecams, facecamsChecked, offcuts }, template, newId, choice);
}

/** A proposal with cams is accepted. */
export function inUse(block: FacecamBlock): FacecamBlock {
  return block.suggested && block.cams.length > 0 ? { ...block, suggested: false } : block;
}

/** Videos that are on the main track without any facecam are looked at again. */
function stillChecked(project: Project, blocks: readonly FacecamBlock[]): string[] {
  return project.facecamsChecked.filter((mediaId) => {
    const clips = project.video.filter((clip) => clip.mediaId === mediaId);
    return clips.length === 0 || clips.some((clip) => blocks.some((block) => overlaps(block, clip)));
  });
}
