import { LANES, type Project } from '../../../../shared/project/document.ts';
import { items, laneItems } from '../../../../shared/project/queries.ts';
import { sameValue } from '../../../../shared/project/same-value.ts';

export type StepKind = 'add' | 'delete' | 'style' | 'timing' | 'edit';

/** What a step did, in the words of the toast that tells of its undoing. */
export function stepKind(after: Project, before: Project): StepKind {
  const grown = laneItems(after).length - laneItems(before).length;
  if (grown !== 0) return grown > 0 ? 'add' : 'delete';
  if (!sameValue(after.settings, before.settings)) return 'style';
  const times = (project: Project) =>
    LANES.map((lane) => items(project, lane).map(({ id, start, duration }) => [id, start, duration]));
  return sameValue(times(after), times(before)) ? 'edit' : 'timing';
}
