import type { EditHistory } from '../edits/history.ts';
import type { Project } from '../project/document.ts';
import type { Template } from '../templates/template.ts';
import { mergeVersion } from './merge-version.ts';
import { versionOf } from './version-of.ts';

/**
 * The Editor can show a clip in the look of an account group. Its history stays the clip's own: only the present is
 * shown as a version, and what is edited there is taken back into the clip.
 */

/** The versions shown of each clip, by the template's revision; they go when the clip's record does. */
const shown = new WeakMap<Project, Map<string, Project>>();
const bases = new WeakMap<Project, Project>();

/** The same record each time, until the clip or the template changes. */
export function shownOf(project: Project, template: Template): Project {
  const versions = shown.get(project) ?? new Map<string, Project>();
  shown.set(project, versions);
  const revision = `${template.id} ${template.updatedAt}`;
  const version = versions.get(revision) ?? versionOf(project, template);
  versions.set(revision, version);
  bases.set(version, project);
  return version;
}

export function lensHistory(history: EditHistory, template: Template): EditHistory {
  return { ...history, present: shownOf(history.present, template) };
}

/** Turns a history that was changed through the lens back into one of the clip. */
export function unlensHistory(
  previous: EditHistory,
  seen: EditHistory,
  next: EditHistory,
  template: Template,
  newId: () => string,
): EditHistory {
  const steps = new Set([...previous.past, previous.present, ...previous.future]);
  const own = (project: Project): Project => {
    if (steps.has(project)) return project;
    return bases.get(project) ?? mergeVersion(previous.present, seen.present, project, template, newId);
  };
  return { past: next.past.map(own), present: own(next.present), future: next.future.map(own) };
}
