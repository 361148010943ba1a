import { deleteClips } from '../../../shared/edits/delete-clips.ts';
import { updateFacecam } from '../../../shared/facecams/blocks.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { FacecamBlock } from '../../../shared/project/facecam.ts';
import { sameValue } from '../../../shared/project/same-value.ts';
import type { FacecamEdit } from '../../../shared/reports/facecam-edit.ts';
import { camsInTemplateLook } from '../../../shared/templates/follow-facecams.ts';
import { ownBlock } from '../../../shared/versions/item-looks.ts';
import type { Editor } from '../controller/editor.ts';
import { rememberCams, reportFacecam } from '../controller/tell-of-facecams.ts';

/** Where the user did it. */
type Origin = NonNullable<FacecamEdit['from']>;

const blockIn = (project: Project | null | undefined, id: string) => project?.facecams.find((block) => block.id === id);

/** Puts a suggested facecam into the video, as the clip's template lays cams out. */
export function takeUpFacecam({ now, edit, select }: Editor, id: string, from: Origin) {
  const block = blockIn(now().project, id);
  if (!block) return;
  edit((project) => {
    // An account's look that hides it has nothing to say of how the clip lays it out.
    const facecams = project.facecams.map((other) => (other.id === id ? ownBlock(other, undefined, null) : other));
    const taken = updateFacecam({ ...project, facecams }, id, { suggested: false });
    return camsInTemplateLook(taken, [id], now().templates, now().base?.present.template);
  });
  select(id);
  rememberCams(now().history?.present, id);
  if (block.suggested) reportFacecam({ action: 'used', suggested: true, from });
}

/** Takes a facecam off the timeline, whether it was a suggestion or in use. */
export function ignoreFacecam({ now, edit, select }: Editor, id: string, from: Origin) {
  const { project, selection } = now();
  const block = blockIn(project, id);
  if (!block || !edit((present) => deleteClips(present, [id]))) return;
  if (selection.includes(id)) select(selection.filter((other) => other !== id));
  const { suggested } = block;
  reportFacecam(suggested ? { action: 'ignored', suggested, from } : { action: 'deleted', suggested });
}

/** A change by the inspector's controls. It takes a suggestion up. */
export function changeFacecam({ now, adjust }: Editor, id: string, patch: Partial<FacecamBlock>, final: boolean) {
  const before = blockIn(now().history?.present, id);
  adjust((project) => updateFacecam(project, id, { ...patch, suggested: false }), final);
  const after = blockIn(now().history?.present, id);
  if (!before || !after || before === after) return;
  const boxes = ({ cams }: FacecamBlock) => cams.map(({ box }) => box);
  if (before.suggested || !sameValue(boxes(before), boxes(after))) rememberCams(now().history?.present, id);
  if (before.suggested) reportFacecam({ action: 'used', suggested: true, from: 'properties' });
}
