import { liftToLayer, lowerToMain } from '../../../../shared/edits/lift-clip.ts';
import { moveToRow } from '../../../../shared/edits/move-items.ts';
import type { LaneItem, Project } from '../../../../shared/project/document.ts';
import { LAYER_ROWS } from '../../../../shared/project/layer-rows.ts';
import { findItem } from '../../../../shared/project/queries.ts';
import { type PlacedRow, usedLayers } from '../layout/rows.ts';
import type { Gesture, Press, Travel } from './press.ts';
import { wantedStart } from './snap-block.ts';

/** Pointer travel after which a drag goes either along its row or off it. */
const AXIS_PX = 6;

/** Over a layer, over the main track, or where a new layer is made. */
interface Target {
  /** null for a layer that is still to be made. */
  row: string | null;
  layer: number | undefined;
  top: number;
}

/** Lets a block leave its row for another of the picture; on its own row it goes on as `along` has it. */
export function changeRow(
  press: Press,
  { lane, item }: LaneItem,
  own: PlacedRow,
  rows: readonly PlacedRow[],
  along: Gesture,
): Gesture {
  const wanted = wantedStart(press, item);
  const targetAt = rowFinder(press, lane, own, rows);
  return (travel) => {
    const target = targetAt(travel);
    if (!target) return along(travel);
    const start = wanted(travel.seconds);
    const result = landed(press, { lane, item } as LaneItem, start, target.layer);
    const isRefused = result === press.project;
    const landing = isRefused ? start : (findItem(result, item.id)?.item.start ?? start);
    return {
      shown: press.project,
      result,
      refused: isRefused && lane === 'video',
      held: { ids: [item.id], dx: (landing - item.start) * press.zoom, dy: target.top - own.top, target: target.row },
    };
  };
}

function landed(
  { project, magnet }: Press,
  { lane, item }: LaneItem,
  start: number,
  layer: number | undefined,
): Project {
  if (layer === undefined) return lowerToMain(project, item.id, start, magnet);
  return lane === 'video' ? liftToLayer(project, item.id, start, layer) : moveToRow(project, item.id, start, layer);
}

/** Finds the other row that the block is over, if any; the beginning of a drag settles whether it may leave at all. */
function rowFinder({ project, zoom }: Press, lane: LaneItem['lane'], own: PlacedRow, rows: readonly PlacedRow[]) {
  const hasPicture = lane === 'video' || lane === 'overlays';
  const candidates = rows.filter(({ kind }) => kind === 'visual' || (kind === 'video' && hasPicture));
  const top = Math.min(own.top, ...candidates.map((row) => row.top));
  const layers = usedLayers(project);
  let axis: 'along' | 'off' | undefined;
  let isLifted = false;

  return ({ seconds, down, y }: Travel): Target | undefined => {
    const across = Math.abs(seconds * zoom);
    if (Math.hypot(across, down) >= AXIS_PX) axis ??= Math.abs(down) > across ? 'off' : 'along';
    isLifted ||= axis === 'off' && Math.abs(down) >= own.height / 2;
    if (!isLifted) return undefined;
    if (y < top) return layers < LAYER_ROWS ? { row: null, layer: layers, top: top - own.height / 2 } : undefined;
    const row = candidates.find((row) => row.top <= y && y < row.top + row.height);
    return row && row.id !== own.id ? { row: row.id, layer: row.layer, top: row.top } : undefined;
  };
}
