import { randomUUID } from 'node:crypto';
import { type ClipRecord, ClipRecordSchema } from '../../shared/clips/clips-document.ts';
import { sourceOf } from '../media/capture-sources.ts';
import { makeClipFrames } from './clip-frames.ts';
import { changeClips } from './clips-store.ts';

type CapturedFile = Pick<ClipRecord, 'path' | 'streamerId' | 'streamerName' | 'seconds'>;

/** Puts the files of one press into the library; answers their clip ids in the same order. */
export async function saveCapturedClips(files: readonly CapturedFile[], capturedAt = Date.now()): Promise<string[]> {
  const captureId = randomUUID();
  const saved = files.map((file) =>
    ClipRecordSchema.parse({ ...file, id: randomUUID(), captureId, capturedAt, source: sourceOf(file.path) ?? null }),
  );
  await changeClips((clips) => [...clips, ...saved]);
  void makeClipFrames(saved);
  return saved.map(({ id }) => id);
}
