import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Project } from '../../shared/project/document.ts';
import { outputFps } from '../../shared/render/output.ts';
import {
  concatList,
  type EncodeOptions,
  type FrameRange,
  joinChunksArgs,
  pictureChunkArgs,
  soundOnlyArgs,
} from '../../shared/render/render-args.ts';
import type { PartResult, RunPart } from './run-part.ts';

/** Makes the pictures chunk by chunk and the sound beside them, and joins them without encoding anything again. */
export async function encodeInChunks(
  project: Project,
  options: EncodeOptions,
  chunks: readonly FrameRange[],
  folder: string,
  run: RunPart,
): Promise<PartResult> {
  const fps = outputFps(project);
  const frames = chunks.at(-1)?.end ?? 0;
  const silent = { seconds: 0, base: 0, share: 0 };
  const soundFile = join(folder, 'sound.m4a');
  const soundArgs = soundOnlyArgs(project, soundFile, options.loudness);
  if (!soundArgs) return NOTHING_MADE;

  let failed: PartResult | undefined;
  const group = new AbortController();
  /** The first failure stops everything else, and tells why the render failed. */
  const judge = (result: PartResult) => {
    if (result.code === 0) return;
    failed ??= result;
    group.abort();
  };
  const sound = run(soundArgs, silent, group.signal).then(judge);
  sound.catch(() => group.abort());

  const files: { name: string; seconds: number }[] = [];
  try {
    for (const [index, chunk] of chunks.entries()) {
      const name = `chunk-${String(index).padStart(3, '0')}.mp4`;
      const count = chunk.end - chunk.first;
      const args = pictureChunkArgs(project, { ...options, output: join(folder, name) }, chunk, chunks);
      const share = { seconds: count / fps, base: chunk.first / frames, share: count / frames };
      judge(args ? await run(args, share, group.signal) : NOTHING_MADE);
      if (failed) break;
      files.push({ name, seconds: count / fps });
    }
  } catch (error) {
    group.abort();
    await sound.catch(() => {});
    throw error;
  }
  await sound;
  if (failed) return failed;
  const list = join(folder, 'chunks.txt');
  await writeFile(list, concatList(files));
  return run(joinChunksArgs(list, soundFile, options.output), silent);
}

const NOTHING_MADE: PartResult = { code: 1, stdout: '', stderr: 'nothing on the timeline', ms: 0, stalled: false };
