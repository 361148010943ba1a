import { cp, mkdir, rm, writeFile } from 'node:fs/promises';
import { join, relative } from 'node:path';
import type { QueueJob } from '../../shared/queue/queue-document.ts';
import { planChunks } from '../../shared/render/chunk-plan.ts';
import { outputFps } from '../../shared/render/output.ts';
import type { PictureOptions } from '../../shared/render/picture-graph.ts';
import { renderArgs, wholePicture } from '../../shared/render/render-args.ts';
import { buildRender } from '../../shared/render/render-graph.ts';
import type { LoudnessLevel } from '../../shared/render/sound-filters.ts';
import { assCaptions } from '../../shared/render/subtitles.ts';
import type { Encoder } from '../../shared/settings/choices.ts';
import { fontsResourceFolder } from '../core/resources.ts';
import { translate } from '../core/translate.ts';
import { inUserData } from '../core/user-data.ts';
import { ffmpegFilterScriptOption } from '../tools/ffmpeg.ts';
import { ensureOwnTemp } from '../tools/own-temp.ts';
import { encodeInChunks } from './encode-in-chunks.ts';
import { textImagesDir } from './render-files.ts';
import { renderMessages } from './render-messages.ts';
import type { EncodeProgress } from './render-progress.ts';
import { type PartResult, partRunner } from './run-part.ts';
import { sourceFacts } from './source-facts.ts';

export interface Encode {
  job: QueueJob;
  output: string;
  encoder: Encoder;
  loudness: LoudnessLevel | null;
  signal: AbortSignal;
  /** FFmpeg is about to start. */
  onStart: () => void;
  onProgress: (progress: EncodeProgress) => void;
}

export interface EncodeResult extends PartResult {
  chunks: number;
}

/** One attempt. It fails only when FFmpeg could not be started; else the result tells how the encode ended. */
export async function encodeRender(encode: Encode): Promise<EncodeResult> {
  const { job, output, encoder, loudness } = encode;
  const folder = join(await ensureOwnTemp(), `render-${job.id}`);
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder);
  try {
    // FFmpeg runs where the pictures are: their names alone keep the graphs short.
    const pictures = textImagesDir(job.id);
    const drawn = Object.entries(job.texts).map(([id, file]) => [id, { ...file, path: relative(pictures, file.path) }]);
    const captions = await writeCaptions(job, folder);
    // FFmpeg may still be on its way, which is no time that it stalls.
    await ffmpegFilterScriptOption(encode.signal);
    const chunks = planChunks(job.project, job.texts);
    const picture = wholePicture(job.project, chunks);
    const sources = await sourceFacts(job.project, (known) =>
      buildRender(job.project, { sources: known }, { picture }),
    );
    const options = { output, encoder, loudness, sources, texts: Object.fromEntries(drawn), ...captions };
    const frames = job.duration * outputFps(job.project);
    const run = partRunner({ ...encode, frames }, folder, drawn.length > 0 ? pictures : folder);
    if (chunks) {
      encode.onStart();
      const started = performance.now();
      const result = await encodeInChunks(job.project, options, chunks, folder, run);
      return { ...result, chunks: chunks.length, ms: performance.now() - started };
    }
    const args = renderArgs(job.project, options);
    if (!args) throw new Error(translate(renderMessages.nothingOnTimeline));
    encode.onStart();
    return { ...(await run(args, { seconds: job.duration, base: 0, share: 1 })), chunks: 1 };
  } finally {
    await rm(folder, { recursive: true, force: true }).catch(() => {});
  }
}

/** The captions without a picture, as subtitles with all fonts that they may use. */
async function writeCaptions({ project, texts }: QueueJob, folder: string): Promise<Pick<PictureOptions, 'captions'>> {
  if (project.captions.every(({ id }) => texts[id])) return {};
  const fontsDir = join(folder, 'fonts');
  await cp(fontsResourceFolder, fontsDir, { recursive: true });
  // The user's own file of the same name counts.
  await cp(inUserData('fonts'), fontsDir, { recursive: true }).catch(ignoreMissing);
  const file = join(folder, 'captions.ass');
  await writeFile(file, assCaptions(project, new Set(Object.keys(texts))));
  return { captions: { file, fontsDir } };
}

function ignoreMissing(error: NodeJS.ErrnoException) {
  if (error.code !== 'ENOENT') throw error;
}
