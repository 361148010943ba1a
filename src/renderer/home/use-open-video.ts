import { useEffect, useRef, useState } from 'react';
import { hashFor } from '../frame/routes/routes.ts';
import { goWhenReady } from '../frame/routes/shown-hash.ts';
import { clipNotOpenedToast, unreadableVideoToast } from '../widgets/clip-toasts.ts';
import type { ToastNote } from '../widgets/toast.tsx';
import { useT } from '../words/use-t.ts';

/** Makes a project of videos and opens it in the Editor. */
export function useOpenVideo() {
  const t = useT();
  const [isReading, setIsReading] = useState(false);
  const [note, setNote] = useState<ToastNote | null>(null);
  const lastRun = useRef(0);
  const isAsking = useRef(false);
  // Until then the user is still choosing. Another screen's files are read without a word here.
  useEffect(() => strovia.onNewProjectReading(() => setIsReading(isAsking.current)), []);

  /** Without files the user is asked for some. */
  async function open(files?: readonly File[]) {
    lastRun.current += 1;
    const run = lastRun.current;
    isAsking.current = true;
    const show = goWhenReady();
    setNote(null);
    try {
      const paths = files && (await Promise.all(files.map(strovia.pathForFile)));
      const project = await strovia.newProject(paths);
      if (project === 'unreadable' || (files && !project)) setNote(unreadableVideoToast(t));
      else if (project) show(hashFor('editor'));
    } catch (error) {
      setNote(clipNotOpenedToast(t, error));
    }
    if (run !== lastRun.current) return;
    isAsking.current = false;
    setIsReading(false);
  }

  return { open, isReading, note, clearNote: () => setNote(null) };
}
