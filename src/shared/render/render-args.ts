import type { Project } from '../project/document.ts';
import { projectLength } from '../project/queries.ts';
import type { Encoder } from '../settings/choices.ts';
import { encoderArgs } from './encoders.ts';
import { TO_JPEG } from './filter-texts.ts';
import { fixed } from './numbers.ts';
import { frameFrom, outputFps } from './output.ts';
import type { PictureOptions } from './picture-graph.ts';
import { buildRender, type RenderOptions } from './render-graph.ts';
import type { PictureRange } from './render-plan.ts';
import type { LoudnessLevel } from './sound-filters.ts';

/** FFmpeg's argument lists for renders and stills. Those of an edit with nothing to draw are undefined. */

export const QUIET = ['-hide_banner', '-nostdin', '-y', '-loglevel', 'error'];
export const SOUND_CODEC = ['-c:a', 'aac', '-b:a', '192k'];
export const PROGRESS = ['-progress', 'pipe:1', '-nostats'];
/** The index comes first, so that players can begin before they have the whole file. */
export const INDEX_FIRST = ['-movflags', '+faststart'];

export interface EncodeOptions extends RenderOptions {
  encoder: Encoder;
  output: string;
}

/** Output frames from one up to another. */
export interface FrameRange {
  first: number;
  end: number;
}

/** The frames of a whole edit. Whatever is made in chunks is cut at all borders, so that its pieces agree. */
export function wholePicture(project: Project, chunks: readonly FrameRange[] = []): PictureRange {
  const splits = chunks.slice(1).map(({ first }) => first / outputFps(project));
  return { first: 0, end: Number.POSITIVE_INFINITY, splits };
}

export function renderArgs(project: Project, options: EncodeOptions): string[] | undefined {
  const graph = buildRender(project, options, { picture: wholePicture(project), sound: true });
  if (!graph) return undefined;
  return [
    ...QUIET,
    ...graph.inputs,
    ...['-filter_complex', graph.filters.join(';'), '-map', '[vout]', '-map', '[aout]'],
    ...pictureCodec(project, options.encoder),
    ...SOUND_CODEC,
    ...INDEX_FIRST,
    ...PROGRESS,
    options.output,
  ];
}

/** Without the rate, later releases of FFmpeg leave the last frame of a file without a length. */
function pictureCodec(project: Project, encoder: Encoder): string[] {
  return [...encoderArgs(encoder), '-r', String(outputFps(project))];
}

/** The pictures of one chunk. */
export function pictureChunkArgs(
  project: Project,
  options: EncodeOptions,
  chunk: FrameRange,
  chunks: readonly FrameRange[],
): string[] | undefined {
  const graph = buildRender(project, options, { picture: { ...wholePicture(project, chunks), ...chunk } });
  if (!graph) return undefined;
  return [
    ...QUIET,
    ...graph.inputs,
    ...['-filter_complex', graph.filters.join(';'), '-map', '[vout]', '-an'],
    ...pictureCodec(project, options.encoder),
    ...PROGRESS,
    options.output,
  ];
}

/** The whole sound of a render whose pictures are made in chunks. */
export function soundOnlyArgs(project: Project, output: string, loudness?: LoudnessLevel | null): string[] | undefined {
  const graph = buildRender(project, { loudness: loudness ?? null }, { sound: true });
  if (!graph) return undefined;
  return [
    ...QUIET,
    ...graph.inputs,
    ...['-filter_complex', graph.filters.join(';'), '-map', '[aout]', '-vn'],
    ...SOUND_CODEC,
    ...PROGRESS,
    output,
  ];
}

/** The list that FFmpeg joins files by. Their lengths are told, since a file's own does not count its last frame. */
export function concatList(files: readonly { name: string; seconds: number }[]): string {
  const lines = files.map(({ name, seconds }) => `file '${name}'\nduration ${fixed(seconds, 6)}\n`);
  return `ffconcat version 1.0\n${lines.join('')}`;
}

export function joinChunksArgs(list: string, sound: string, output: string): string[] {
  const inputs = ['-f', 'concat', '-i', list, '-i', sound, '-map', '0:v', '-map', '1:a'];
  return [...QUIET, ...inputs, '-c', 'copy', ...INDEX_FIRST, ...PROGRESS, output];
}

/** One frame as a JPEG, out of the range of frames that it can be drawn in. */
export function stillArgs(
  project: Project,
  options: PictureOptions & { output: string },
  frame: number,
  range: FrameRange,
  height: number,
): string[] | undefined {
  const fps = outputFps(project);
  const last = frameFrom(projectLength(project), fps);
  const splits = [range.first, range.end].filter((border) => border > 0 && border < last).map((border) => border / fps);
  const graph = buildRender(project, options, { picture: { ...range, splits } });
  if (!graph) return undefined;
  const index = frame - range.first;
  const still = [
    `[vout]trim=start_frame=${index}:end_frame=${index + 1}`,
    'setpts=PTS-STARTPTS',
    `scale=-2:${height}:${TO_JPEG}[still]`,
  ].join();
  return [
    ...QUIET,
    ...graph.inputs,
    ...['-filter_complex', [...graph.filters, still].join(';'), '-map', '[still]', '-an'],
    ...['-frames:v', '1', '-q:v', '3', options.output],
  ];
}
