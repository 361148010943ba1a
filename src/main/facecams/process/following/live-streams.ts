/*
 * Keeps one tracker for each live recording between requests. A push decodes the key frames of the
 * new files and feeds them to the tracker, from which the other requests read. Stopping forgets
 * the session, and an unknown session answers with no segments and a need to search.
 */
import { decodeFrames, keyFrameArgs } from '../frames/decode.ts';
import type { FacecamRequests } from '../messages.ts';
import type { VideoTools } from '../window/video-tools.ts';
import { createLiveTracker, type LiveTracker } from './live-tracker.ts';

/** By the recording's id. Other cams to follow make another tracker, which knows nothing of the past. */
const trackers = new Map<string, { readonly followed: string; readonly tracker: LiveTracker }>();

export async function pushLive(
  { cv, ffmpeg }: VideoTools,
  { session, files, start, duration, positions }: FacecamRequests['live-push']['asks'],
) {
  const followed = JSON.stringify(positions);
  const known = trackers.get(session);
  const tracker = known?.followed === followed ? known.tracker : createLiveTracker(positions);
  // Stored before decoding is awaited, so that a push arriving meanwhile finds the same tracker.
  trackers.set(session, { followed, tracker });
  const frames = await decodeFrames(ffmpeg, keyFrameArgs(files));
  // Frames are spread evenly: three frames from 100 over 6 seconds get 100, 102 and 104.
  for (const [index, frame] of frames.entries()) tracker.push(cv, frame, start + (duration * index) / frames.length);
  return {};
}

export function liveSegments({ session, from, to }: FacecamRequests['live-segments']['asks']) {
  const tracker = trackers.get(session)?.tracker;
  return { segments: tracker?.stretches(from, to) ?? [], samples: tracker?.samplesIn(from, to) ?? 0 };
}

export function stopLive({ session }: FacecamRequests['live-stop']['asks']) {
  trackers.delete(session);
  return {};
}

export const liveNeedsSearch = ({ session }: FacecamRequests['live-needs-search']['asks']) => ({
  needsSearch: trackers.get(session)?.tracker.needsSearch() ?? true,
});
