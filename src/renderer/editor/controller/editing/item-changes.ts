import { setClipSpeed } from '../../../../shared/edits/clip-speed.ts';
import { cropOverlay } from '../../../../shared/edits/crop-item.ts';
import { moveClip } from '../../../../shared/edits/move-items.ts';
import { scaleVideo } from '../../../../shared/edits/scale-video.ts';
import { trimClip } from '../../../../shared/edits/trim.ts';
import {
  type ClipPatch,
  updateAudio,
  updateClip,
  updateOverlay,
  updateShape,
} from '../../../../shared/edits/update-items.ts';
import { updateSettings } from '../../../../shared/edits/update-settings.ts';
import { updateText } from '../../../../shared/edits/update-text.ts';
import type { CropBox } from '../../../../shared/project/crop.ts';
import type { Project } from '../../../../shared/project/document.ts';
import type { Overlay } from '../../../../shared/project/overlay.ts';
import { findItem } from '../../../../shared/project/queries.ts';
import type { ProjectSettings } from '../../../../shared/project/settings.ts';
import type { Shape } from '../../../../shared/project/shape.ts';
import type { AudioItem } from '../../../../shared/project/sound.ts';
import type { TextItem } from '../../../../shared/project/text-item.ts';
import type { EditorStore } from '../editor-store.ts';
import type { Editing } from './editing.ts';

/**
 * What the inspector's controls report: a patch of the selected item's fields, and whether it is final. Until it is,
 * the patch only shows; the final one is one undo step.
 */
export interface ItemChanges {
  onSettings(patch: Partial<ProjectSettings>, final?: boolean): void;
  /** Speed and pitch go to every selected clip of the main track, the rest to the last one alone. */
  onClip(patch: ClipPatch, final: boolean): void;
  onOverlay(patch: Partial<Overlay>, final: boolean): void;
  onOverlayCrop(crop: CropBox, final: boolean): void;
  onText(patch: Partial<TextItem>, final: boolean): void;
  onShape(patch: Partial<Shape>, final: boolean): void;
  onAudio(patch: Partial<AudioItem>, final: boolean): void;
  onTiming(timing: { start?: number; duration?: number }): void;
  changeClips(project: Project, patch: ClipPatch): Project;
}

export function itemChanges({ now }: EditorStore, { adjust, edit, tidy }: Editing): ItemChanges {
  /** Does nothing while nothing is selected. */
  const toSelected =
    <Patch>(update: (project: Project, id: string, patch: Patch) => Project) =>
    (patch: Patch, final: boolean) => {
      const id = now().selection.at(-1);
      if (id !== undefined) adjust((project) => update(project, id, patch), final);
    };

  function changeClips(project: Project, { speed, keepPitch, ...patch }: ClipPatch): Project {
    const { selection } = now();
    const last = selection.at(-1);
    if (last === undefined) return project;
    let next = speed === undefined ? project : setClipSpeed(project, selection, speed);
    if (keepPitch !== undefined) next = selection.reduce((all, id) => updateClip(all, id, { keepPitch }), next);
    return Object.keys(patch).length > 0 ? updateClip(next, last, patch) : next;
  }

  return {
    changeClips,
    onSettings: (patch, final = true) =>
      adjust((project) => {
        const next = updateSettings(project, patch);
        // A template frames every clip anew, and so does its design.
        const isFramed = now().design && (patch.videoScale || patch.aspect);
        return isFramed ? scaleVideo(next, next.settings.videoScale) : next;
      }, final),
    // The main track closes up while the speed still changes.
    onClip: (patch, final) => adjust((project) => tidy(changeClips(project, patch)), final),
    onOverlay: toSelected(updateOverlay),
    onOverlayCrop: toSelected(cropOverlay),
    onText: toSelected(updateText),
    onShape: toSelected(updateShape),
    onAudio: toSelected(updateAudio),
    onTiming: ({ start, duration }) => {
      const id = now().selection.at(-1);
      if (id === undefined) return;
      edit((project) => {
        const moved = start === undefined ? project : moveClip(project, id, start);
        const item = findItem(moved, id)?.item;
        return item && duration !== undefined ? trimClip(moved, id, 'end', item.start + duration) : moved;
      });
    },
  };
}
