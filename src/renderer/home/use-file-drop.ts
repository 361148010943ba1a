/*
 * Listens on the window for dragged files, reports whether some are held over it and hands dropped
 * ones to the caller. The listeners are added once and reach the latest callback through a ref.
 */
import { useEffect, useRef, useState } from 'react';

/** Takes the files that are dropped anywhere on the screen, dialogs aside. True while some are held over it. */
export function useFileDrop(onDrop: (files: File[]) => void): boolean {
  const [isOver, setIsOver] = useState(false);
  const take = useRef(onDrop);
  // Runs after every render, so a drop never calls an outdated onDrop.
  useEffect(() => {
    take.current = onDrop;
  });

  useEffect(() => {
    const listening = new AbortController();
    const on = (type: 'dragover' | 'dragleave' | 'drop', hear: (event: DragEvent) => void) =>
      addEventListener(type, hear, { signal: listening.signal });
    // Null for dragged text and for anything over a dialog, which is then left to its own
    // handling.
    const filesOf = ({ dataTransfer, target }: DragEvent) =>
      dataTransfer?.types.includes('Files') && !(target as Element).closest?.('dialog') ? dataTransfer : null;

    on('dragover', (event) => {
      const held = filesOf(event);
      setIsOver(held !== null);
      if (!held) return;
      // The browser allows a drop only where dragover is cancelled.
      event.preventDefault();
      held.dropEffect = 'copy';
    });
    on('dragleave', ({ relatedTarget }) => {
      // Moving between elements fires dragleave too, but then relatedTarget names the element
      // entered; without one the drag has left the window.
      if (!relatedTarget) setIsOver(false);
    });
    on('drop', (event) => {
      setIsOver(false);
      const dropped = filesOf(event);
      if (!dropped) return;
      // Keeps the browser from opening the file in place of the app.
      event.preventDefault();
      take.current([...dropped.files]);
    });
    return () => listening.abort();
  }, []);
  return isOver;
}
