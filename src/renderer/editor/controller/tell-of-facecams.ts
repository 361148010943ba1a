import { rememberFor } from '../../../shared/facecams/remember.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { FacecamEdit } from '../../../shared/reports/facecam-edit.ts';

/** What the user does with facecams goes to the main process, and nobody waits for that. */

export function reportFacecam(edit: FacecamEdit) {
  strovia.reportFacecam(edit).catch(() => {});
}

/** The cams of a block that the user chose are known again in the streamer's next video. */
export function rememberCams(project: Project | undefined, blockId: string) {
  const block = project?.facecams.find(({ id }) => id === blockId);
  const chosen = project && block && rememberFor(project, block);
  if (chosen) strovia.rememberFacecams(chosen).catch(() => {});
}

/** Tells of suggestions that a gesture has taken up. */
export function tellTakenUp(before: Project | undefined, after: Project | undefined) {
  const suggested = new Set(before?.facecams.filter((block) => block.suggested).map(({ id }) => id));
  for (const { id } of after?.facecams.filter((block) => !block.suggested && suggested.has(block.id)) ?? []) {
    rememberCams(after, id);
    reportFacecam({ action: 'used', suggested: true, from: 'preview' });
  }
}
