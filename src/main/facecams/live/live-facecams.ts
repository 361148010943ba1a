import type { FacecamAnalysis, SeenCam } from '../../../shared/facecams/answer.ts';
import { writeJsonFile } from '../../core/json-file.ts';
import { analysisCachePath } from '../analyses.ts';
import { askFacecamProcess } from '../analysis-process.ts';
import { prefetchFacecams } from '../prefetch-facecams.ts';
import type { LiveStretch } from '../process/messages.ts';
import { facecamConfigFor } from '../streamers/streamer-config.ts';

/** With fewer frames the clip itself tells more. */
const LEAST_SAMPLES = 3;
const LIVE_SCORE = 3;

interface LiveClip {
  readonly path: string;
  /** In epoch ms on the stream's clock. */
  readonly start: number;
  readonly seconds: number;
  readonly streamerId: string | null;
}

/** Gives a new clip the cams that were followed while its stream was recorded, or else has it looked through. */
export async function liveFacecams(session: string, { path, start, seconds, streamerId }: LiveClip): Promise<void> {
  const analysis = streamerId === null ? null : await followedIn(session, start / 1000, start / 1000 + seconds);
  if (analysis) {
    const cache = await analysisCachePath(path, (await facecamConfigFor(streamerId)).cfg);
    if (cache !== undefined) return writeJsonFile(cache, analysis);
  }
  return prefetchFacecams(path, seconds, streamerId);
}

async function followedIn(session: string, from: number, to: number): Promise<FacecamAnalysis | null> {
  const answer = await askFacecamProcess('live-segments', { session, from, to });
  return answer.ok && answer.samples >= LEAST_SAMPLES ? analysisOf(answer.segments, from, to) : null;
}

/** What was followed, in seconds of the clip; null when no cam showed. */
export function analysisOf(segments: readonly LiveStretch[], from: number, to: number): FacecamAnalysis | null {
  const length = to - from;
  const stretches = segments
    .filter(({ cams }) => cams.length > 0)
    .map(({ start, end, cams }) => ({
      start: Math.max(0, start - from),
      end: Math.min(length, end - from),
      cams: cams.map(({ box, kind }): SeenCam => ({ box, kind, score: LIVE_SCORE })),
    }));
  const [first, last] = [stretches[0], stretches.at(-1)];
  if (!first || !last) return null;
  last.end = length;
  return { stretches, found: first.cams, fullframe: false, guess: null };
}
