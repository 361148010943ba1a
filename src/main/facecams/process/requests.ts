/*
 * Routes each request to its handler and keeps what the handlers share between calls. An init
 * request builds the context from OpenCV, the detector, the rescorer and the ffmpeg setting; until
 * one has succeeded, other requests throw. After that the request's type picks a function from the
 * table, which gets the context and the whole request. Failures pass on to the caller, which turns
 * them into an answer.
 */
import { analyseVideo } from './analysis/analyse-video.ts';
import { bestStreamer } from './analysis/best-streamer.ts';
import type { AnalysisContext } from './analysis/context.ts';
import { findPlace } from './analysis/find-place.ts';
import { readRescorer } from './boxed/rescorer.ts';
import { faceVectors } from './faces/face-finder.ts';
import { loadRecogniser } from './faces/recogniser.ts';
import { shippedDetector } from './faces/shipped-detector.ts';
import { yunetDetector } from './faces/yunet-detector.ts';
import { liveNeedsSearch, liveSegments, pushLive, stopLive } from './following/live-streams.ts';
import { grabFrames } from './frames/decode.ts';
import type { DetectorModels, FacecamRequests, RequestBody, RequestType } from './messages.ts';
import { loadOpenCv, type OpenCv } from './window/opencv.ts';

/**
 * A request type without a handler fails to compile; init stays out because it creates the context
 * that the others take.
 */
type Work = {
  readonly [Type in Exclude<RequestType, 'init'>]: (
    context: AnalysisContext,
    request: FacecamRequests[Type]['asks'],
  ) => Promise<FacecamRequests[Type]['answers']>;
};

/** What each request does; a new one is a line here and its form in the messages. */
const work: Work = {
  sface: async ({ finder }, model) => {
    // Loads once per context: a later sface request keeps the recogniser already there, even if it
    // names another model.
    finder.recognise ??= await loadRecogniser(model);
    return {};
  },
  analyse: async (context, { video, duration, cfg }) => ({
    analysis: await analyseVideo(context, video, duration, cfg),
  }),
  place: async (context, { video, times }) => ({ place: await findPlace(context, video, times) }),
  embed: async ({ finder, ffmpeg }, { video, times, boxes }) => {
    const embeddings: number[][] = [];
    for (const frame of await grabFrames(ffmpeg, video, times)) {
      // The vectors of all frames go into one flat list, frame after frame, so the answer does not
      // mark where one frame's vectors end.
      embeddings.push(...(await faceVectors(finder, frame, boxes)).map((vector) => [...vector]));
    }
    return { embeddings };
  },
  identify: bestStreamer,
  'live-push': pushLive,
  'live-segments': async (_, request) => liveSegments(request),
  'live-stop': async (_, request) => stopLive(request),
  'live-needs-search': async (_, request) => liveNeedsSearch(request),
};

let context: AnalysisContext | undefined;

/** Does what a request asks and answers its result; a failure is thrown. */
export async function handleFacecamRequest(request: RequestBody): Promise<object> {
  if (request.type === 'init') {
    const { cv } = await loadOpenCv();
    const rescorer = readRescorer(request.rescorer);
    const finder = { detect: await loadDetector(cv, request.detector), recognise: null };
    // Set only once everything has loaded, so a failed init leaves an earlier context in place. A
    // repeated init starts again without a recogniser.
    context = { cv, finder, rescorer, ffmpeg: request.ffmpeg };
    return {};
  }
  if (!context) throw new Error('not initialised');
  const handle = work[request.type] as ((context: AnalysisContext, request: object) => Promise<object>) | undefined;
  if (!handle) throw new Error(`unknown request ${request.type}`);
  return handle(context, request);
}

const loadDetector = (cv: OpenCv, models: DetectorModels) =>
  models.kind === 'yunet' ? yunetDetector(cv, models.faces) : shippedDetector(models.faces, models.points);
