import type { SegmentFile } from '../../hls/segment-runs.ts';
import { askFacecamProcess, facecamProcessReady } from '../analysis-process.ts';
import { type LiveSession, livePositions } from './live-cams.ts';

const LIVE_QUEUE_MAX = 40;

/** By session, what waits to be looked at; a queue exists only while it is worked on. */
const queues = new Map<string, readonly SegmentFile[]>();

/** Has the session's cams followed through some more segments, or anew through these alone. */
export async function pushLiveSegments(session: LiveSession, segments: readonly SegmentFile[], anew = false) {
  const waiting = queues.get(session.id);
  queues.set(session.id, (waiting && !anew ? [...waiting, ...segments] : segments).slice(-LIVE_QUEUE_MAX));
  if (waiting) return;
  for (let next = takeNext(session.id); next; next = takeNext(session.id)) {
    // The ones after it may do better.
    await push(session, next).catch((error) => console.warn("[facecam] couldn't follow the cams:", error));
  }
  queues.delete(session.id);
}

export const forgetQueue = (sessionId: string) => queues.delete(sessionId);

function takeNext(sessionId: string): SegmentFile | undefined {
  const [next, ...rest] = queues.get(sessionId) ?? [];
  if (next) queues.set(sessionId, rest);
  return next;
}

async function push(session: LiveSession, { initFile, file, start, duration }: SegmentFile) {
  const positions = await livePositions(session);
  if (positions.length === 0 || !(await facecamProcessReady())) return;
  const files = initFile ? [initFile, file] : [file];
  await askFacecamProcess('live-push', { session: session.id, files, start: start / 1000, duration, positions });
}
