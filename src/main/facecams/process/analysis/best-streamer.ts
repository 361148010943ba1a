import { faceVectors } from '../faces/face-finder.ts';
import { grabFrames } from '../frames/decode.ts';
import type { FacecamRequests } from '../messages.ts';
import type { AnalysisContext } from './context.ts';

/** The streamer whose faces are most like one that the video shows. */
export async function bestStreamer(
  { finder, ffmpeg }: AnalysisContext,
  { video, times, streamers }: FacecamRequests['identify']['asks'],
): Promise<FacecamRequests['identify']['answers']> {
  let best: FacecamRequests['identify']['answers'] = { streamerId: null, similarity: -1 };
  for (const frame of await grabFrames(ffmpeg, video, times)) {
    for (const face of await faceVectors(finder, frame)) {
      for (const { id, refs } of streamers) {
        for (const reference of refs) {
          // A vector of another model says nothing about this one.
          if (reference.length !== face.length) continue;
          const similarity = reference.reduce((sum, value, place) => sum + value * face[place], 0);
          if (similarity > best.similarity) best = { streamerId: id, similarity };
        }
      }
    }
  }
  return best;
}
