/*
 * Stores a streamer's chosen cams and then learns the faces in them. The choice is written first
 * and awaited, while the training sample and the face lesson run on their own and only log a
 * warning when they fail. A lesson starts only for a file not yet among the streamer's sources,
 * and writes to the same memory in a second change. Each of the two changes schedules a layout
 * send.
 */
import { createHash } from 'node:crypto';
import { FOUND_MAX, type RememberFacecams } from '../../../shared/facecams/remember.ts';
import { queueFacecamSample, sampleTime } from '../../training/facecam-samples.ts';
import { askFacecamProcess } from '../analysis-process.ts';
import { facecamLending } from '../lending.ts';
import { mergePositions } from '../memory/positions.ts';
import { changeStreamerMemory, rememberedFace } from '../memory/streamer-memory.ts';
import { scheduleLayoutSend } from '../shared-layouts/send-layout.ts';
import { downloadFaceModel, loadFaceModel } from './face-model.ts';

const FACES_KEPT = 40;

/**
 * The key depends on the path alone, so a file that was moved or renamed counts as a new one.
 */
const sourceKey = (path: string) => createHash('sha1').update(path).digest('hex').slice(0, 16);

/** Keeps the cams that the user chose for a streamer, and learns the face in them from each new file. */
export async function rememberFacecams(choice: RememberFacecams): Promise<void> {
  const { streamerId, mediaPath, times, cams } = choice;
  queueFacecamSample(choice, ownCams(choice)).catch((error) => console.warn('[training] frame not sent:', error));
  const source = sourceKey(mediaPath);
  // Set inside the change, where the current memory is at hand, and read only after the await
  // below.
  let isNew = false;
  await changeStreamerMemory(streamerId, (memory) => {
    const { positions = [], faces = [] } = memory ?? {};
    // Each file counts once, however often its block is changed.
    isNew = !positions.some(({ _sources }) => _sources.includes(source));
    const now = Date.now();
    return {
      ...memory,
      chosen: cams,
      positions: isNew ? mergePositions(positions, cams, source, now / 1000) : positions,
      faces,
      updatedAt: now,
    };
  });
  scheduleLayoutSend(streamerId);
  const boxes = cams.filter(({ kind }) => kind === 'boxed').map(({ box }) => box);
  if (isNew && boxes.length > 0) {
    learnFaces(streamerId, mediaPath, times, boxes).catch((error) =>
      console.warn("[facecam] couldn't remember a face:", error),
    );
  }
}

/** Where the Editor showed a neighbour's cams: those that the video's own analysis finds at the moment of the sample. */
function ownCams({ mediaPath, times }: RememberFacecams): Promise<RememberFacecams['found'] | null> | undefined {
  // The result is undefined without a check, null when the check gave nothing or no stretch covers
  // the moment, and an empty list when no cams were found at all.
  const time = sampleTime(times);
  return facecamLending.ownCheck(mediaPath)?.then((own) => {
    if (!own || own.found.length === 0) return own && [];
    // The end is exclusive: with stretches 0–10 and 10–20, second 10 belongs to the later one.
    const stretch = own.stretches.find(({ start, end }) => start <= time && time < end);
    return stretch ? stretch.cams.slice(0, FOUND_MAX).map(({ box, kind }) => ({ box, kind })) : null;
  });
}

async function learnFaces(
  streamerId: string,
  video: string,
  times: readonly number[],
  boxes: readonly RememberFacecams['cams'][number]['box'][],
) {
  await downloadFaceModel();
  if (!(await loadFaceModel())) return;
  const answer = await askFacecamProcess('embed', { video, times, boxes });
  if (!answer.ok || answer.embeddings.length === 0) return;
  const seen = answer.embeddings.map(rememberedFace);
  // Starts from the memory as it is now, since it may have changed during the analysis. New faces
  // go last, so the cut drops the oldest: 39 kept and 3 seen leave out the first 2.
  await changeStreamerMemory(
    streamerId,
    (memory) => memory && { ...memory, faces: [...memory.faces, ...seen].slice(-FACES_KEPT) },
  );
  scheduleLayoutSend(streamerId);
}
