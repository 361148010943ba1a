import type { Item, Project } from '../../../../shared/project/document.ts';
import { isWithin } from '../../../../shared/project/time.ts';
import type { Held } from '../gestures/press.ts';
import { defaultRowHeight, MAIN_ROW, type PlacedRow, usedLayers } from '../layout/rows.ts';

/** Blocks of one row that hang on the pointer together. */
export interface HeldBlocks {
  ids: ReadonlySet<string>;
  dx: number;
  dy: number;
}

/** How high a row stands among the pictures: the main track is 0, and a layer to be made comes on top. */
function levelOf(row: string | null, project: Project): number {
  if (row === null) return usedLayers(project) + 1;
  return row === MAIN_ROW ? 0 : Number(row.slice('visual-'.length));
}

/** What of a row hangs on the pointer: held blocks, their sound, and the cams that lie on held clips. */
export function heldOn(
  row: PlacedRow,
  items: readonly Item[],
  { ids: held, dx, dy, target }: Held,
  project: Project,
  rows: readonly PlacedRow[],
): HeldBlocks | undefined {
  const isHeld = ({ id }: Item) => held.includes(id);
  if (row.kind === 'facecam') {
    const clips = dx === 0 ? [] : project.video.filter(isHeld);
    const riding = items.filter((item) => clips.some((clip) => isWithin(item, clip)));
    return riding.length > 0 ? { ids: new Set(riding.map(({ id }) => id)), dx, dy: 0 } : undefined;
  }
  const ids = new Set(items.filter(isHeld).map(({ id }) => id));
  if (ids.size === 0) return undefined;
  if (row.kind !== 'audio' && row.kind !== 'layer-audio') return { ids, dx, dy };
  if (target === undefined) return { ids, dx, dy: 0 };
  const own = row.kind === 'audio' ? 0 : (row.layer ?? 0) + 1;
  const height = rows.find(({ kind }) => kind === 'layer-audio')?.height ?? defaultRowHeight('layer-audio');
  return { ids, dx, dy: (levelOf(target, project) - own) * height };
}
