import type { ChildProcessWithoutNullStreams } from 'node:child_process';
import { onlyMedia, onlyProbedMedia } from '../../shared/render/only-media.ts';
import { runTool, runToolStreaming, type ToolBytes, type ToolOptions, type ToolResult } from './run-tool.ts';
import { waitForTool } from './tool-downloads.ts';
import { ffmpegPath, ffprobePath } from './tool-paths.ts';

const FFMPEG_TIMEOUT_MS = 120_000;
const FFPROBE_TIMEOUT_MS = 60_000;
const QUERY_TIMEOUT_MS = 10_000;

/** Some releases end as if all were well when a filter failed, or when the disk had no room for the end of a file. */
const UNFINISHED = /Error (while filtering|writing trailer|closing file)/;

/** As runTool, once FFmpeg has arrived; the time limit is two minutes unless the options say otherwise. */
export function runFfmpeg(args: readonly string[], options: ToolOptions & { readonly bytes: true }): Promise<ToolBytes>;
export function runFfmpeg(args: readonly string[], options?: ToolOptions): Promise<ToolResult>;
export async function runFfmpeg(args: readonly string[], options: ToolOptions = {}): Promise<ToolResult> {
  await waitForTool('ffmpeg', options.signal);
  const result = await runTool(ffmpegPath(), onlyMedia(args), { timeoutMs: FFMPEG_TIMEOUT_MS, ...options });
  return result.code === 0 && UNFINISHED.test(result.stderr) ? { ...result, code: 1 } : result;
}

export async function runFfprobe(args: readonly string[], options: ToolOptions = {}): Promise<ToolResult> {
  await waitForTool('ffmpeg', options.signal);
  return runTool(ffprobePath(), onlyProbedMedia(args), { timeoutMs: FFPROBE_TIMEOUT_MS, ...options });
}

/** Starts an FFmpeg that the caller feeds, reads and ends. It must have arrived. */
export const startFfmpeg = (args: readonly string[], background = false): ChildProcessWithoutNullStreams =>
  runToolStreaming(ffmpegPath(), onlyMedia(args), background);

/** The option with which this FFmpeg reads a filter graph from a file: its name has changed over the years. */
export const ffmpegFilterScriptOption = asked(['-hide_banner', '-/filter_complex'], ({ stderr }) =>
  stderr.includes("Unrecognized option '/filter_complex'") ? '-filter_complex_script' : '-/filter_complex',
);

/** Whether this FFmpeg can ask a web server for a part of a file at a time. */
export const ffmpegSupportsRequestSize = asked(['-hide_banner', '-h', 'protocol=http'], ({ stdout, stderr }) =>
  /^\s*-request_size/m.test(stdout + stderr),
);

/** Whether this FFmpeg sees how transparent a WebM is. */
export const ffmpegSeesThrough = asked(['-hide_banner', '-decoders'], ({ stdout }) =>
  ['libvpx', 'libvpx-vp9'].every((decoder) => stdout.includes(` ${decoder} `)),
);

/** Asks each FFmpeg once; after a failure the next caller asks again. */
function asked<Answer>(args: readonly string[], read: (result: ToolResult) => Answer) {
  const answers = new Map<string, Promise<Answer>>();
  return async (signal?: AbortSignal): Promise<Answer> => {
    await waitForTool('ffmpeg', signal);
    const path = ffmpegPath();
    const known = answers.get(path);
    if (known) return known;
    const answer = runFfmpeg(args, { timeoutMs: QUERY_TIMEOUT_MS }).then((result) => {
      if (result.code === null) throw new Error(`${path} gave no answer to ${args.join(' ')}`);
      return read(result);
    });
    answers.set(path, answer);
    answer.catch(() => answers.delete(path));
    return answer;
  };
}
