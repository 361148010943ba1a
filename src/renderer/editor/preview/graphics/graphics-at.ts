import { updateOverlay, updateShape } from '../../../../shared/edits/update-items.ts';
import { updateText } from '../../../../shared/edits/update-text.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { stackLayers } from '../../../../shared/project/layer-rows.ts';
import { isVideoLayer, type Overlay } from '../../../../shared/project/overlay.ts';
import { overlaysAt, shapesAt, textsAt } from '../../../../shared/project/queries.ts';
import type { Shape } from '../../../../shared/project/shape.ts';
import type { TextItem } from '../../../../shared/project/text-item.ts';
import { isUnder } from '../../../../shared/project/time.ts';
import { textHeightPercent } from '../../../text/layout/measure-text.ts';
import type { Box } from './box-gestures.ts';

/** Something that lies over the clips, with its box: a text's height follows from its words. */
export type Graphic = { id: string; box: Box } & (
  | { kind: 'picture'; item: Overlay }
  | { kind: 'shape'; item: Shape }
  | { kind: 'text'; item: TextItem }
);

/** What shows at a time, each over everything before it; with the video layers that begin so many seconds later. */
export function graphicsAt(project: Project, time: number, ahead = 0): Graphic[] {
  const layers = project.overlays.filter(isVideoLayer).filter(({ start, duration }) => {
    return isUnder({ start: start - ahead, duration: duration + ahead }, time);
  });
  const picture = (item: Overlay): Graphic => ({ kind: 'picture', id: item.id, item, box: item });
  return [
    ...stackLayers(project, layers).map(picture),
    ...shapesAt(project, time).map((item): Graphic => ({ kind: 'shape', id: item.id, item, box: item })),
    ...overlaysAt(project, time)
      .filter((item) => !isVideoLayer(item))
      .map(picture),
    ...textsAt(project, time).map((item): Graphic => {
      const h = textHeightPercent(item, project.settings.aspect);
      return { kind: 'text', id: item.id, item, box: { ...item, h } };
    }),
  ];
}

/** Gives a graphic another box. A text keeps no height: a corner scales its letters, a side lets it wrap anew. */
export function withBox(
  project: Project,
  { kind, id, item }: Graphic,
  change: Partial<Box>,
  byCorner: boolean,
): Project {
  if (kind === 'picture') return updateOverlay(project, id, change);
  if (kind === 'shape') return updateShape(project, id, change);
  const { h, ...place } = change;
  const size = byCorner && place.w !== undefined ? (item.size * place.w) / item.w : item.size;
  return updateText(project, id, { ...place, size });
}
