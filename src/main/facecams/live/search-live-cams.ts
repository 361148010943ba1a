/*
 * Joins the last seconds of a growing recording into one file and has the facecam process look for
 * cams in it. A search starts when the session has no expected cams or the process says that it
 * needs one. New boxes go into session.found, which livePositions reads, and the recent segments
 * are then pushed anew. The searches map keeps a session to one search at a time, with a minute
 * between starts.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { segmentsInput } from '../../hls/join-segments.ts';
import type { SegmentFile } from '../../hls/segment-runs.ts';
import { runFfmpeg } from '../../tools/ffmpeg.ts';
import { makeTempFolder } from '../../tools/own-temp.ts';
import { askFacecamProcess, facecamProcessReady } from '../analysis-process.ts';
import { facecamConfigFor } from '../streamers/streamer-config.ts';
import { type LiveSession, livePositions, mergeCamBoxes, sessionStreamerId } from './live-cams.ts';
import { pushLiveSegments } from './push-segments.ts';

const LIVE_CHECK_GAP_MS = 60_000;
const LIVE_SEARCH_SECONDS = 8;

/** By session: when its last search began, and whether it still runs. */
const searches = new Map<string, { readonly at: number; running: boolean }>();

export const forgetSearches = (sessionId: string) => searches.delete(sessionId);

/** Looks for cams in the last seconds of a stream, when none is known or those that were have gone. */
export async function searchLiveCams(session: LiveSession): Promise<void> {
  const segments = lastSegmentsFor(session.recent);
  const last = searches.get(session.id);
  // A search may outlast the minute, so a running one blocks the next whatever its age.
  const isTooSoon = last && (last.running || performance.now() - last.at < LIVE_CHECK_GAP_MS);
  if (segments.length === 0 || isTooSoon) return;
  const search = { at: performance.now(), running: true };
  // Set before the first await, so that a segment saved meanwhile finds the search running. A
  // check that finds no need uses up the minute too.
  searches.set(session.id, search);
  try {
    if ((await facecamProcessReady()) && (await isSearchNeeded(session))) await search8Seconds(session, segments);
  } catch (error) {
    console.warn('[facecam] live search failed', error);
  } finally {
    search.running = false;
  }
}

/** The newest segments that fit together and are long enough; none when they aren't. */
export function lastSegmentsFor(recent: readonly SegmentFile[]): readonly SegmentFile[] {
  const newest = recent.at(-1);
  let seconds = 0;
  for (let place = recent.length - 1; place >= 0; place -= 1) {
    const segment = recent[place];
    // The streams are copied and not encoded again, so segments of another variant or init file
    // can't be mixed in.
    if (segment?.initFile !== newest?.initFile || segment?.variant !== newest?.variant) return [];
    seconds += segment?.duration ?? 0;
    if (seconds >= LIVE_SEARCH_SECONDS) return recent.slice(place);
  }
  return [];
}

async function isSearchNeeded(session: LiveSession): Promise<boolean> {
  // Without positions push sends nothing to the process, so there is no tracking to ask about.
  if ((await livePositions(session)).length === 0) return true;
  const answer = await askFacecamProcess('live-needs-search', { session: session.id });
  return answer.ok && answer.needsSearch;
}

async function search8Seconds(session: LiveSession, segments: readonly SegmentFile[]) {
  const folder = await makeTempFolder('cam-search-');
  try {
    const video = join(folder, 'stream.mkv');
    const input = ['-nostdin', '-v', 'error', '-y', ...segmentsInput(segments, folder)];
    const output = ['-map', '0:v:0', '-c', 'copy', '-f', 'matroska', video];
    const { code } = await runFfmpeg([...input, ...output], { cwd: folder });
    if (code !== 0) return;
    const duration = segments.reduce((sum, segment) => sum + segment.duration, 0);
    const { cfg } = await facecamConfigFor(sessionStreamerId(session));
    const answer = await askFacecamProcess('analyse', { video, duration, cfg });
    if (!answer.ok) return;
    const found = mergeCamBoxes(session.found, answer.analysis.found);
    // The merge keeps known cams first and stops at six, so an equal length means that no box was
    // added and tracking may go on undisturbed.
    const isMore = found.length > session.found.length;
    session.found = found;
    // The tracker begins anew with the new boxes, and is told of the recent past.
    if (isMore) await pushLiveSegments(session, session.recent, true);
  } finally {
    // Runs after the early returns and errors as well, so no copied video stays behind.
    await rm(folder, { recursive: true, force: true });
  }
}
