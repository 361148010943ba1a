import type { QueueDocument } from '../queue/queue-document.ts';
import type { ClipRecord, ClipsDocument } from './clips-document.ts';

export type ClipStatus = 'rendering' | 'rendered' | 'editing' | 'to-edit';

/** A clip that is queued again counts as rendering, whatever it was before. */
export function clipStatus(clip: ClipRecord, queue: QueueDocument | null): ClipStatus {
  const queued = queue?.jobs.some(
    ({ project, status }) => project.id === clip.projectId && (status === 'waiting' || status === 'rendering'),
  );
  if (queued) return 'rendering';
  if (clip.renderedAt !== null) return 'rendered';
  return clip.edited ? 'editing' : 'to-edit';
}

/** Those on their way to the queue are finished. */
const isToFinish = (clip: ClipRecord, queue: QueueDocument | null, onTheirWay: readonly string[]) =>
  !onTheirWay.includes(clip.projectId ?? '') && ['to-edit', 'editing'].includes(clipStatus(clip, queue));

export const clipsToFinish = (
  { clips }: ClipsDocument,
  queue: QueueDocument | null,
  onTheirWay: readonly string[] = [],
): number => clips.filter((clip) => clip.removedAt === null && isToFinish(clip, queue, onTheirWay)).length;

interface Capture {
  captureId: string;
  /** That of its latest clip. */
  capturedAt: number;
  clips: ClipRecord[];
}

/** The clips that are not removed, by the press that made them, the latest first. */
export function shownCaptures({ clips }: ClipsDocument): Capture[] {
  const shown = clips.filter(({ removedAt }) => removedAt === null);
  const captures = new Map<string, ClipRecord[]>();
  for (const clip of shown) captures.set(clip.captureId, [...(captures.get(clip.captureId) ?? []), clip]);
  return [...captures]
    .map(([captureId, clips]) => ({
      captureId,
      capturedAt: Math.max(...clips.map(({ capturedAt }) => capturedAt)),
      clips,
    }))
    .sort((one, other) => other.capturedAt - one.capturedAt);
}

/** The clips to go on with after the one whose project is open: those to finish behind it, then the nearest before it. */
export function nextClips(
  clips: ClipsDocument,
  queue: QueueDocument | null,
  projectId: string,
  onTheirWay: readonly string[] = [],
): ClipRecord[] {
  const shown = shownCaptures(clips).flatMap((capture) => capture.clips);
  const place = shown.findIndex((clip) => clip.projectId === projectId);
  if (place < 0) return [];
  const waits = (clip: ClipRecord) => isToFinish(clip, queue, [projectId, ...onTheirWay]);
  return [...shown.slice(place + 1), ...shown.slice(0, place).reverse()].filter(waits);
}

/** The other views of the moment that the project's clip shows. */
export function sameMoment({ clips }: ClipsDocument, projectId: string): ClipRecord[] {
  const open = clips.find((clip) => clip.projectId === projectId);
  if (!open) return [];
  return clips.filter((clip) => clip !== open && clip.captureId === open.captureId && clip.removedAt === null);
}
