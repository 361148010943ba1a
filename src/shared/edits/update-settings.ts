import type { Project } from '../project/document.ts';
import type { Overlay } from '../project/overlay.ts';
import { ASPECT_RATIO, type Aspect, type ProjectSettings } from '../project/settings.ts';

/** Changes settings. In a frame of another shape, overlays keep their size against its shorter side. */
export function updateSettings(project: Project, patch: Partial<ProjectSettings>): Project {
  const settings = { ...project.settings, ...patch };
  return { ...project, settings, overlays: inFrame(project.overlays, project.settings.aspect, settings.aspect) };
}

/** Overlays of a frame of one shape, as large in one of another. */
export function inFrame(overlays: Overlay[], from: Aspect, to: Aspect): Overlay[] {
  if (from === to) return overlays;
  const [before, after] = [ASPECT_RATIO[from], ASPECT_RATIO[to]];
  const w = Math.max(1, before) / Math.max(1, after);
  const h = Math.max(1, 1 / before) / Math.max(1, 1 / after);
  return overlays.map((overlay) => ({ ...overlay, w: overlay.w * w, h: overlay.h * h }));
}
