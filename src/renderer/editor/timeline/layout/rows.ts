import type { Item, Project } from '../../../../shared/project/document.ts';
import { graphics, LAYER_ROWS, visualRows } from '../../../../shared/project/layer-rows.ts';
import { isVideoLayer } from '../../../../shared/project/overlay.ts';
import type { RowHeights } from './remembered-sizes.ts';

export type RowKind = 'caption' | 'visual' | 'facecam' | 'video' | 'audio' | 'layer-audio' | 'music' | 'sfx';

/** A row of the timeline. */
export interface Row {
  id: string;
  kind: RowKind;
  /** For a row of pictures, or with their sound: the layer row of the project, counted from 0. */
  layer?: number;
}

export const MAIN_ROW = 'v1';
const layerRowId = (layer: number) => `visual-${layer + 1}`;

const LAYERS = Array.from({ length: LAYER_ROWS }, (_, layer) => layer);

/** Top to bottom: a higher layer is drawn over a lower one. */
const ROWS: readonly Row[] = [
  { id: 'v4', kind: 'caption' },
  ...LAYERS.toReversed().map((layer): Row => ({ id: layerRowId(layer), kind: 'visual', layer })),
  { id: 'fc', kind: 'facecam' },
  { id: MAIN_ROW, kind: 'video' },
  { id: 'a1', kind: 'audio' },
  ...LAYERS.map((layer): Row => ({ id: `layer-audio-${layer + 1}`, kind: 'layer-audio', layer })),
  { id: 'a2', kind: 'music' },
  { id: 'a3', kind: 'sfx' },
];

/** Layer rows from the lowest up to the highest that holds one of these. */
function usedRows(project: Project, ids: readonly { id: string }[]): number {
  const rows = visualRows(project);
  return 1 + Math.max(-1, ...ids.map(({ id }) => rows.get(id) ?? 0));
}

export const usedLayers = (project: Project) => usedRows(project, graphics(project));

interface Shown {
  /** Something from outside is dragged over the window, so there is a place for all of it. */
  dropping: boolean;
  /** What a block gesture began with: no row goes while the pointer is held. */
  pressed: Project | null;
}

export function shownRows(project: Project, { dropping, pressed }: Shown): Row[] {
  const layers = usedLayers(project) + (dropping ? 1 : 0);
  const videoLayers = usedRows(project, project.overlays.filter(isVideoLayer));
  const holds = (lane: 'captions' | 'facecams' | 'music' | 'sfx') =>
    project[lane].length > 0 || (pressed?.[lane].length ?? 0) > 0;
  const isShown = ({ kind, layer = 0 }: Row): boolean => {
    switch (kind) {
      case 'video':
      case 'audio':
        return true;
      case 'caption':
        return holds('captions');
      case 'facecam':
        return holds('facecams');
      case 'visual':
        return layer < layers;
      case 'layer-audio':
        return layer < videoLayers;
      case 'music':
      case 'sfx':
        return dropping || holds(kind);
    }
  };
  return ROWS.filter(isShown);
}

/** What stands on a row. */
export function rowItems(project: Project, { kind, layer }: Row): readonly Item[] {
  const hasSound = ({ mediaId }: { mediaId: string }) => project.media.find(({ id }) => id === mediaId)?.hasAudio;
  switch (kind) {
    case 'caption':
      return project.captions;
    case 'facecam':
      return project.facecams;
    case 'video':
      return project.video;
    case 'music':
    case 'sfx':
      return project[kind];
    case 'audio':
      return project.video.filter(hasSound);
    case 'visual': {
      const rows = visualRows(project);
      // In the last row they can lie over one another: a long one would hide what is shorter.
      return graphics(project)
        .filter(({ id }) => rows.get(id) === layer)
        .sort((one, other) => other.duration - one.duration);
    }
    case 'layer-audio': {
      const rows = visualRows(project);
      return project.overlays.filter(
        (overlay) => isVideoLayer(overlay) && rows.get(overlay.id) === layer && hasSound(overlay),
      );
    }
  }
}

const HEIGHTS: Partial<Record<RowKind, number>> = { video: 50, caption: 30 };
const USUAL_HEIGHT = 38;

export const defaultRowHeight = (kind: RowKind) => HEIGHTS[kind] ?? USUAL_HEIGHT;

/** A row with its place below the ruler, in pixels. */
export interface PlacedRow extends Row {
  top: number;
  height: number;
}

export function placeRows(rows: readonly Row[], heights: RowHeights): PlacedRow[] {
  let end = 0;
  return rows.map((row) => {
    const height = heights[row.id] ?? defaultRowHeight(row.kind);
    end += height;
    return { ...row, top: end - height, height };
  });
}
