import { rm, writeFile } from 'node:fs/promises';
import { ffmpegFilterScriptOption, runFfmpeg } from '../tools/ffmpeg.ts';
import type { ToolOptions, ToolResult } from '../tools/run-tool.ts';

/** Runs FFmpeg with the filter graph of its arguments in a file: command lines are too short for long edits. */
export async function runGraph(args: readonly string[], file: string, options: ToolOptions): Promise<ToolResult> {
  const at = args.indexOf('-filter_complex');
  if (at < 0) return runFfmpeg(args, options);
  const option = await ffmpegFilterScriptOption(options.signal);
  try {
    await writeFile(file, args[at + 1] ?? '');
    return await runFfmpeg([...args.slice(0, at), option, file, ...args.slice(at + 2)], options);
  } finally {
    await rm(file, { force: true });
  }
}
