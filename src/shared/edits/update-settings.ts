import type { Project } from '../project/document.ts';
import { ASPECT_RATIO, type ProjectSettings } from '../project/settings.ts';

/** Changes settings. In a frame of another shape, overlays keep their size against its shorter side. */
export function updateSettings(project: Project, patch: Partial<ProjectSettings>): Project {
  const settings = { ...project.settings, ...patch };
  const next = { ...project, settings };
  if (settings.aspect === project.settings.aspect || project.overlays.length === 0) return next;
  const before = ASPECT_RATIO[project.settings.aspect];
  const after = ASPECT_RATIO[settings.aspect];
  const w = Math.max(1, before) / Math.max(1, after);
  const h = Math.max(1, 1 / before) / Math.max(1, 1 / after);
  const overlays = project.overlays.map((overlay) => ({ ...overlay, w: overlay.w * w, h: overlay.h * h }));
  return { ...next, overlays };
}
