import { clamp } from '../../../shared/clamp.ts';
import type { Project } from '../../../shared/project/document.ts';
import { projectLength } from '../../../shared/project/queries.ts';
import { type ZoomAmount, zoomBy } from '../../widgets/wheel-zoom.ts';

export interface TimelineFacts {
  /** Pixels of the timeline per second. */
  zoom: number;
  /** In pixels; whoever sets it keeps it within its limits. */
  timelineHeight: number;
  /** The timeline is to show the whole project as soon as it can, and then takes this back. */
  fitWanted: boolean;
}

export const TIMELINE: TimelineFacts = { zoom: 26, timelineHeight: 255, fitWanted: false };

/** In pixels per second. */
export const TIMELINE_ZOOM = { least: 2, most: 90 } as const;

export const clampZoom = (zoom: number) => clamp(zoom, TIMELINE_ZOOM.least, TIMELINE_ZOOM.most);

/** A notch of a mouse wheel changes the zoom by about a tenth, in whole pixels; smooth devices change it smoothly. */
export function zoomFromWheel(zoom: number, { pinch, amount }: ZoomAmount): number {
  const isNotch = !pinch && Math.abs(amount) === 1;
  const next = isNotch ? zoom + amount * Math.max(1, Math.round(zoom * 0.1)) : zoomBy(zoom, { pinch, amount }, 1.1);
  return clampZoom(next);
}

/** The zoom that shows the whole project with some air behind it; undefined while there is nothing to show. */
export function fitZoom(project: Project, width: number): number | undefined {
  const length = projectLength(project);
  return width > 0 && length > 0 ? clampZoom(Math.round((width * 0.9) / length)) : undefined;
}

/** The seconds that the lanes span. */
export const axisSeconds = (project: Project) => Math.max(projectLength(project) + 20, 60);

const RULER_STEPS = [1, 2, 3, 5, 10, 15, 30, 60, 120, 300];
const RULER_GAP_PX = 70;

/** The seconds between two labels of the ruler. */
export const rulerStep = (zoom: number) => RULER_STEPS.find((step) => step * zoom >= RULER_GAP_PX) ?? 600;
