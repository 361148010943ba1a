import { type DragEvent, type RefObject, useState } from 'react';
import { transitionSelection } from '../../../../shared/edits/transition-edits.ts';
import type { Lane } from '../../../../shared/project/document.ts';
import { TRANSITION_LOOKS } from '../../../../shared/project/transition.ts';
import { useDropTarget } from '../../../widgets/drag.ts';
import { nearestPlace } from '../../commands/transition-places.ts';
import { applyLook } from '../../commands/transitions.ts';
import { useEditor } from '../../controller/editor-context.ts';
import { dropOnTimeline, showDrop } from '../../files/add-to-timeline.ts';
import { importFiles, pathsOf } from '../../files/import-files.ts';
import { addPointOfView } from '../../files/points-of-view.ts';

/** How far from its place a transition may be dropped. */
const TRANSITION_REACH_PX = 60;

const DROP_LANES: Readonly<Record<string, Lane>> = { visual: 'overlays', music: 'music', sfx: 'sfx' };

/** Where files go that are dropped on this element; beside the rows that ask for a kind, on the main track. */
function laneUnder(element: Element): Lane {
  const row = element.closest<HTMLElement>('[data-row]');
  return DROP_LANES[row?.dataset.kind ?? ''] ?? 'video';
}

/** Takes files, media and other views of the panel, and looks of transitions. The second 0 is at the lanes' left edge. */
export function useLanesDrops(area: RefObject<HTMLElement | null>, lanes: RefObject<HTMLElement | null>) {
  const editor = useEditor();
  /** The place under a dragged look, by its selection id. */
  const [over, setOver] = useState<string | null>(null);
  const timeAt = (x: number) =>
    Math.max(0, (x - (lanes.current?.getBoundingClientRect().left ?? 0)) / editor.now().zoom);
  const placeAt = (x: number) => {
    const { project, zoom } = editor.now();
    return project ? nearestPlace(project, timeAt(x), TRANSITION_REACH_PX / zoom) : undefined;
  };

  useDropTarget(area, {
    over: ({ kind, id }, { x, under }) => {
      if (kind === 'media') showDrop(editor, id, timeAt(x), laneUnder(under));
      if (kind !== 'transition') return kind === 'media' || kind === 'pov';
      const place = placeAt(x);
      setOver(place ? transitionSelection(place) : null);
      return place !== undefined;
    },
    leave: () => {
      setOver(null);
      editor.setDragging(null);
    },
    drop: ({ kind, id }, { x, under }) => {
      if (kind === 'media') return dropOnTimeline(editor, id, timeAt(x), laneUnder(under));
      if (kind === 'pov') return void addPointOfView(editor, id, timeAt(x));
      const look = TRANSITION_LOOKS.find((look) => look === id);
      if (look) applyLook(editor, look, placeAt(x));
    },
  });

  return {
    over,
    onDragOver: (event: DragEvent) => {
      if (event.dataTransfer.types.includes('Files')) event.preventDefault();
    },
    onDrop: async (event: DragEvent) => {
      const { project } = editor.now();
      if (!project || !event.dataTransfer.types.includes('Files')) return;
      event.preventDefault();
      const { clientX: x, clientY: y } = event;
      const under = event.target as Element;
      const row = under.closest<HTMLElement>('[data-row]')?.dataset.row;
      const drop = { x, y, timeline: { projectId: project.id, time: timeAt(x), lane: laneUnder(under), row } };
      const paths = await pathsOf(event.dataTransfer.files);
      if (paths.length > 0) await importFiles(editor, paths, drop);
    },
  };
}
