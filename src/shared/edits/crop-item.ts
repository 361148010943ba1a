import { type CropBox, clampCrop, FULL_CROP, storedCrop } from '../project/crop.ts';
import type { Project } from '../project/document.ts';
import { ASPECT_RATIO } from '../project/settings.ts';

/** The item with the crop, or without any when the box is missing or shows the whole picture. */
export function withCrop<Item extends { crop?: CropBox }>(item: Item, crop: CropBox | undefined): Item {
  const { crop: _, ...rest } = item;
  const stored = crop && storedCrop(crop);
  return (stored ? { ...rest, crop: stored } : rest) as Item;
}

/** Crops an overlay. Its picture keeps its scale and its place on screen; only the part in view changes. */
export function cropOverlay(project: Project, id: string, box: CropBox): Project {
  const frame = ASPECT_RATIO[project.settings.aspect];
  const next = clampCrop(box);
  const overlays = project.overlays.map((overlay) => {
    if (overlay.id !== id) return overlay;
    const old = clampCrop(overlay.crop ?? FULL_CROP);
    const whole = { w: overlay.w / (old[2] - old[0]), h: overlay.h / (old[3] - old[1]) };

    // How far the middle of the part in view moves, in frame heights, first along the picture's own sides.
    const across = ((whole.w / 100) * frame * (next[0] + next[2] - old[0] - old[2])) / 2;
    const down = ((whole.h / 100) * (next[1] + next[3] - old[1] - old[3])) / 2;
    const turn = (overlay.rotation * Math.PI) / 180;
    const x = across * Math.cos(turn) - down * Math.sin(turn);
    const y = across * Math.sin(turn) + down * Math.cos(turn);

    const cropped = {
      ...overlay,
      x: overlay.x + (x / frame) * 100,
      y: overlay.y + y * 100,
      w: whole.w * (next[2] - next[0]),
      h: whole.h * (next[3] - next[1]),
    };
    return withCrop(cropped, next);
  });
  return { ...project, overlays };
}
