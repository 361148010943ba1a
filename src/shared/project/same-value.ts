import type { Project } from './document.ts';

/** Whether two values of a project say the same. What both share is not looked into. */
export function sameValue(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  if (typeof one !== 'object' || typeof other !== 'object' || one === null || other === null) return false;
  const [mine, theirs] = [one as Record<string, unknown>, other as Record<string, unknown>];
  const keys = Object.keys(mine);
  return keys.length === Object.keys(theirs).length && keys.every((key) => sameValue(mine[key], theirs[key]));
}

/** The old record when the new one says nothing else, so that an edit that changed nothing makes no step. */
export const keptProject = (before: Project, after: Project): Project => (sameValue(before, after) ? before : after);
