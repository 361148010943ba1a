/*
 * Draws the outlines and handles for whatever was selected last, and starts the pointer gestures
 * that resize cams or scale the picture. Each part reads the current moment and draws nothing
 * unless the last id of the selection belongs to something shown then. A press on a corner
 * measures the frame on the screen, and from there holdGesture calls back with a project and the
 * pointer's movement to get the changed project.
 */
import './selection.css';
import type { PointerEvent } from 'react';
import type { Clip } from '../../../../shared/project/clip.ts';
import type { Project } from '../../../../shared/project/document.ts';
import { useT } from '../../../words/use-t.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { camsAt, type PictureSpace, pictureSpace, visiblePart } from '../../geometry/picture-space.ts';
import { percentRect } from '../../geometry/picture-style.ts';
import { CAM_SLACK, resizeCam } from '../cams/cam-gestures.ts';
import { CamHandles, CORNERS } from '../cams/cam-handles.tsx';
import { useEngine, useMoment } from '../engine.ts';
import { frameOnScreen, holdGesture, type Travel } from '../gesture.ts';
import { GraphicHandles } from '../graphics/graphic-handles.tsx';
import { graphicsAt } from '../graphics/graphics-at.ts';
import { pictureCentre, scalePicture } from '../pieces/picture-gestures.ts';
import { previewMessages } from '../preview-messages.ts';

/** Outlines and handles of what is selected, above everything else in the frame. */
export function Selection() {
  const graphic = useMoment(({ project, time, selection }) => {
    return graphicsAt(project, time).find(({ id }) => id === selection.at(-1));
  });
  return (
    <div className="sv-selection">
      <SelectedCams />
      <SelectedPicture />
      {graphic && <GraphicHandles graphic={graphic} />}
    </div>
  );
}

function SelectedCams() {
  const editor = useEditor();
  const engine = useEngine();
  // camsAt is told the selected id, yet what it returns is compared with that id again, so cams of
  // another block get no handles. With nothing shown the result is undefined, even if the
  // selection is empty too.
  const cams = useMoment(({ project, clip, layoutAt, selection }) => {
    const shown = clip && camsAt(project, clip, layoutAt, selection.at(-1));
    return shown?.block.id === selection.at(-1) ? shown : undefined;
  });
  if (!cams) return null;
  return (
    <CamHandles
      cams={cams}
      onCornerPress={(press, index, corner) => {
        const frame = frameOnScreen(press.currentTarget);
        if (!frame || press.button !== 0) return;
        // The cams and the frame stay those of the press for the whole gesture; only the project
        // and the travel are new on each call.
        const resize = (project: Project, { dx, dy }: Travel) =>
          resizeCam(project, cams, index, corner, { dx, dy, frame });
        holdGesture({ editor, engine }, press, resize, CAM_SLACK);
      }}
    />
  );
}

function SelectedPicture() {
  const selected = useMoment(({ project, clip, layoutAt, selection }) => {
    if (!clip || clip.id !== selection.at(-1)) return undefined;
    return { clip, space: pictureSpace(project, clip, layoutAt) };
  });
  return selected ? <PictureOutline {...selected} /> : null;
}

function PictureOutline({ clip, space }: { clip: Clip; space: PictureSpace }) {
  const t = useT();
  const editor = useEditor();
  const engine = useEngine();
  const scale = (press: PointerEvent<HTMLElement>) => {
    const frame = frameOnScreen(press.currentTarget);
    if (!frame || press.button !== 0) return;
    const framed = { ...space, clip, frame };
    const centre = pictureCentre(framed);
    const distance = ({ clientX, clientY }: { clientX: number; clientY: number }) =>
      Math.hypot(clientX - frame.left - centre.x, clientY - frame.top - centre.y);
    // Scaling compares distances from the picture's centre: a press 200 px away that is dragged to
    // 300 px gives 300 / 200 = 1.5. The minimum of 1 keeps a press right on the centre from
    // dividing by zero.
    const from = Math.max(1, distance(press));
    holdGesture({ editor, engine }, press, (project, { event }) => {
      return scalePicture(project, framed, distance(event) / from);
    });
  };
  return (
    <div className="sv-outline" style={percentRect(visiblePart(space))}>
      {CORNERS.map((corner) => (
        <i
          key={corner}
          className="sv-handle"
          data-at={corner}
          title={t(previewMessages.scalePicture)}
          onPointerDown={scale}
        />
      ))}
    </div>
  );
}
