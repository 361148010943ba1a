import { useEffect, useRef, useState } from 'react';
import type { Project } from '../../shared/project/document.ts';
import { hashFor } from '../frame/routes/routes.ts';
import { goWhenReady } from '../frame/routes/shown-hash.ts';
import { tellAnywhere } from '../frame/toast-anywhere.tsx';
import { clipNotOpenedToast, unreadableVideoToast } from '../widgets/clip-toasts.ts';
import type { ToastNote } from '../widgets/toast.tsx';
import { useIsGone } from '../widgets/use-is-gone.ts';
import { useT } from '../words/use-t.ts';

/** Opens videos and captured clips in the Editor, and says so when they can't be. */
export function useOpenVideo() {
  const t = useT();
  const [isReading, setIsReading] = useState(false);
  const [note, setNote] = useState<ToastNote | null>(null);
  const lastRun = useRef(0);
  const isAsking = useRef(false);
  const isGone = useIsGone();
  /** Who has gone to another screen meanwhile hears of it there. */
  const tell = (problem: ToastNote) => (isGone.current ? tellAnywhere : setNote)(problem);
  // Until then the user is still choosing. Another screen's files are read without a word here.
  useEffect(() => strovia.onNewProjectReading(() => setIsReading(isAsking.current)), []);

  async function show(read: () => Promise<Project | 'unreadable' | null>) {
    lastRun.current += 1;
    const run = lastRun.current;
    isAsking.current = true;
    const go = goWhenReady();
    setNote(null);
    try {
      const project = await read();
      if (project === 'unreadable') tell(unreadableVideoToast(t));
      else if (project) go(hashFor('editor'));
    } catch (error) {
      tell(clipNotOpenedToast(t, error));
    }
    if (run !== lastRun.current) return;
    isAsking.current = false;
    setIsReading(false);
  }

  return {
    /** Without files the user is asked for some. */
    open: (files?: readonly File[]) =>
      show(async () => {
        const paths = files && (await Promise.all(files.map(strovia.pathForFile)));
        return (await strovia.newProject(paths)) ?? (files ? 'unreadable' : null);
      }),
    openClip: (id: string) => show(() => strovia.openClip(id)),
    isReading,
    note,
    setNote,
    clearNote: () => setNote(null),
  };
}
