/*
 * Tries the file name first, since a hit there needs neither the face model nor the facecam
 * process. Otherwise it gathers the known faces, has the process compare them with three moments
 * of the video, and accepts only an answer that reaches FACE_MATCH.
 */
import { accountsNow } from '../../accounts/accounts-store.ts';
import { askFacecamProcess } from '../analysis-process.ts';
import { streamerMemories } from '../memory/streamer-memory.ts';
import { faceReferences } from '../shared-layouts/fetch-layouts.ts';
import { FACE_MATCH, loadFaceModel } from './face-model.ts';
import { streamerNamedIn } from './streamer-named-in.ts';

/** Whose video a file is: by its name, or else by the faces in it. */
export async function identifyStreamer(video: string, name: string, duration: number): Promise<string | null> {
  const named = streamerNamedIn(name, accountsNow().streamers);
  if (named !== null) return named;
  const own = (await streamerMemories())
    .filter(([, { faces }]) => faces.length > 0)
    .map(([id, { faces }]) => ({ id, refs: faces }));
  // The user's own faces replace shared ones of the same id; a streamer remembered without faces
  // still gets the shared ones.
  const streamers = [...own, ...faceReferences().filter(({ id }) => !own.some((known) => known.id === id))];
  if (streamers.length === 0 || !(await loadFaceModel())) return null;
  const times = [0.25, 0.5, 0.75].map((share) => share * duration);
  const answer = await askFacecamProcess('identify', { video, times, streamers });
  return answer.ok && answer.similarity >= FACE_MATCH ? answer.streamerId : null;
}
