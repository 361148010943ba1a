/*
 * Turns a volume step into one edit of the project. The targets are the selected items that can
 * sound, or else the clip under the playhead, and each has its own volume moved by the step, so
 * differences between them remain until a limit is met.
 */
import { clamp } from '../../../shared/clamp.ts';
import { updateAudio, updateClip } from '../../../shared/edits/update-items.ts';
import type { LaneItem } from '../../../shared/project/document.ts';
import { clipAt, findItem } from '../../../shared/project/queries.ts';
import type { Editor } from '../controller/editor.ts';

/**
 * Rounding to hundredths keeps float dust from piling up over repeated steps: 0.1 + 0.2 gives 0.3,
 * not 0.30000000000000004.
 */
const stepped = (volume: number, step: number, most: number) => clamp(Math.round((volume + step) * 100) / 100, 0, most);

const isAudible = (found: LaneItem | undefined): found is LaneItem & { lane: 'video' | 'music' | 'sfx' } =>
  found?.lane === 'video' || found?.lane === 'music' || found?.lane === 'sfx';

/** Makes the selected clips and sounds louder, or the clip under the playhead; answers false when there is none. */
export const changeVolume =
  (step: number) =>
  ({ now, edit }: Editor): boolean => {
    const { project, selection, time } = now();
    if (!project) return false;
    const selected = selection.map((id) => findItem(project, id)).filter(isAudible);
    const under = clipAt(project, time);
    const targets = selected.length > 0 ? selected : under ? [{ lane: 'video' as const, item: under }] : [];
    if (targets.length === 0) return false;
    // One edit for all targets makes one undo step.
    edit((present) =>
      targets.reduce((next, { lane, item }) => {
        if (lane === 'video') return updateClip(next, item.id, { volume: stepped(item.volume, step, 2) });
        return updateAudio(next, item.id, { volume: stepped(item.volume, step, 1.5) });
      }, present),
    );
    return true;
  };
