import { stat } from 'node:fs/promises';
import { basename } from 'node:path';
import type { PreviewCheck, PreviewCopyAnswer, previewCopyRequests } from '../../../bridge/channels/render.ts';
import type { AppWindow } from '../../../platform/app-window.ts';
import type { Project } from '../../../shared/project/document.ts';
import type { Handlers } from '../../core/handlers.ts';
import { pushEventTo } from '../../core/push-event.ts';
import { allMediaCopies, mediaCopyOf, mediaPathOf, setMediaCopy } from '../../media/media-files.ts';
import { onOpenProjectChanged } from '../../projects/project-store.ts';
import { copyPaths, isFullCopy, partOf, prune, usableCopy } from './copies-folder.ts';
import { type CopyOutcome, makeCopy } from './make-copy.ts';

/** A page that waits for a copy, and the media item that it asked for. */
interface Watcher {
  window: AppWindow;
  mediaId: string;
}

interface Job {
  outcome: Promise<CopyOutcome>;
  watchers: Watcher[];
  stop: AbortController;
  /** The last that was told; null while it waits for another copy, undefined before anything was. */
  percent?: number | null;
}

/** By the files that they make. */
const jobs = new Map<string, Job>();
/** Copies are made one after the other. */
let last: Promise<unknown> = Promise.resolve();
let isMaking = false;

/** Makes a file playable in the preview, or finds the copy that was made before. Renders always read the file itself. */
export async function previewCopy(
  window: AppWindow,
  mediaId: string,
  check: PreviewCheck,
  again: boolean,
): Promise<PreviewCopyAnswer> {
  const source = mediaPathOf(mediaId);
  const facts = source === undefined ? undefined : await stat(source).catch(() => undefined);
  if (source === undefined || !facts?.isFile()) return { status: 'missing' };

  const current = mediaCopyOf(mediaId);
  if (current && isFullCopy(current) && !again) {
    console.warn(`[preview-copy] ${basename(current)} doesn't play either`);
    return { status: 'failed', reason: 'unknown' };
  }
  const { plain, full } = copyPaths(source, facts);
  const target = current ? full : plain;
  if (!again) {
    const candidates = (current ? [full] : [full, plain]).filter((path) => path !== current);
    const known = await usableCopy(candidates);
    if (known) {
      setMediaCopy(mediaId, known);
      return { status: 'ready' };
    }
  }

  const job = joinJob(target, { window, mediaId }) ?? startJob(source, target, check, { window, mediaId });
  const outcome = await job.outcome;
  if (outcome.status === 'ready') setMediaCopy(mediaId, target);
  return outcome;
}

function joinJob(target: string, watcher: Watcher): Job | undefined {
  const job = jobs.get(target);
  if (!job || job.stop.signal.aborted) return undefined;
  job.watchers.push(watcher);
  if (job.percent !== undefined) tell(watcher, job.percent);
  return job;
}

function startJob(source: string, target: string, check: PreviewCheck, watcher: Watcher): Job {
  const stop = new AbortController();
  const onPercent = (percent: number | null) => {
    job.percent = percent;
    for (const each of job.watchers) tell(each, percent);
  };
  const outcome = last.then(async (): Promise<CopyOutcome> => {
    if (stop.signal.aborted) return { status: 'cancelled' };
    isMaking = true;
    try {
      const made = await makeCopy({ source, target, check, signal: stop.signal, onPercent });
      if (made.status === 'ready') void pruneCopies([target]);
      return made;
    } finally {
      isMaking = false;
      if (jobs.get(target) === job) jobs.delete(target);
    }
  });
  const job: Job = { outcome, watchers: [watcher], stop };
  jobs.set(target, job);
  last = outcome;
  if (isMaking) onPercent(null);
  return job;
}

function tell({ window, mediaId }: Watcher, percent: number | null) {
  pushEventTo(window, 'previewCopyProgress', { mediaId, percent });
}

/** Frees the disk of copies that nobody needs any more. */
async function pruneCopies(kept: readonly string[] = []) {
  const wanted = [...jobs.keys()];
  await prune(new Set([...kept, ...allMediaCopies(), ...wanted, ...wanted.map(partOf)]));
}

/** Nobody waits for a file that has left the project, nor for those of a project that was closed. */
function followProject(project: Project, previous: Project | null) {
  const isIn = (media: Project['media'], id: string) => media.some((item) => item.id === id);
  const wereThere = (id: string) => previous !== null && (previous.id !== project.id || isIn(previous.media, id));
  const isGone = (id: string) => wereThere(id) && !isIn(project.media, id);
  for (const [target, job] of jobs) {
    job.watchers = job.watchers.filter(({ window, mediaId }) => !window.closed && !isGone(mediaId));
    if (job.watchers.length > 0) continue;
    job.stop.abort();
    jobs.delete(target);
  }
}

export function startPreviewCopies() {
  onOpenProjectChanged(followProject);
  return pruneCopies();
}

export const previewCopyHandlers: Handlers<keyof typeof previewCopyRequests> = {
  previewCopy: (mediaId, check, again, window) => previewCopy(window, mediaId, check, again === true),
};
