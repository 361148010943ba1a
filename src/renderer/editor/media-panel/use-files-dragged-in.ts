import { useEffect } from 'react';
import { useEditor } from '../controller/editor-context.ts';

/** What of the Editor lies under a pointer, for the activity log. */
function placeOf(element: Element | null): string {
  const row = element?.closest<HTMLElement>('[data-row]')?.dataset.row;
  if (row) return `timeline-${row}`;
  if (element?.closest('.sv-editor-timeline')) return 'timeline';
  return element?.closest('.sv-editor-media') ? 'media' : 'elsewhere';
}

/** Tells the Editor while files of the system are held over the window, and the activity log when nothing came of it. */
export function useFilesDraggedIn() {
  const { now, set } = useEditor();
  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    let isDragging = false;
    let last: { x: number; y: number; under: Element | null } | null = null;

    const stop = () => {
      if (isDragging && now().mediaDragging) set({ mediaDragging: false });
      isDragging = false;
      last = null;
    };
    const onEnter = ({ dataTransfer }: DragEvent) => {
      if (isDragging || !dataTransfer?.types.includes('Files')) return;
      isDragging = true;
      set({ mediaDragging: true });
    };
    const onOver = ({ clientX: x, clientY: y, target }: DragEvent) => {
      if (isDragging) last = { x, y, under: target instanceof Element ? target : null };
    };
    const onLeave = ({ relatedTarget }: DragEvent) => {
      if (relatedTarget || !isDragging) return;
      if (last) {
        const { x, y, under } = last;
        strovia.reportFileDrop({ place: 'none', x, y, row: placeOf(under), files: [] }).catch(() => {});
      }
      stop();
    };
    // Whatever takes a drop takes it before this ends the drag.
    addEventListener('dragenter', onEnter, { capture: true, signal });
    addEventListener('dragover', onOver, { capture: true, signal });
    addEventListener('dragleave', onLeave, { capture: true, signal });
    addEventListener('pointerdown', stop, { capture: true, signal });
    addEventListener('drop', stop, { signal });
    return () => {
      stop();
      listening.abort();
    };
  }, [now, set]);
}
