import type { Project } from '../project/document.ts';
import { keptList, patched } from '../project/kept.ts';

/** Facecams whose footage was cut away for a while are laid out as they were, whatever look came on with them. */
export function camsAsBefore(before: Project, edited: Project, dressed: Project): Project {
  if (dressed.facecams === edited.facecams) return dressed;
  const cutAway = new Set(before.offcuts.flatMap(({ facecams = [] }) => facecams.map(({ id }) => id)));
  const back = new Map(edited.facecams.filter(({ id }) => cutAway.has(id)).map((block) => [block.id, block]));
  const facecams = dressed.facecams.map((block) => back.get(block.id) ?? block);
  return patched(dressed, { facecams: keptList(dressed.facecams, facecams) });
}
