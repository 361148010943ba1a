import { dirname } from 'node:path';
import { siteRefusal, ytDlpError } from '../../shared/links/look-ups/site-refusal.ts';
import { failureReason } from '../../shared/words/failure.ts';
import { trackUsage } from '../reports/track-usage.ts';
import { runTool, type ToolOptions, type ToolResult } from './run-tool.ts';
import { waitForTool } from './tool-downloads.ts';
import { ffmpegPath } from './tool-paths.ts';
import { ytDlpFallback, ytDlpPath } from './yt-dlp-updates.ts';

interface YtDlpOptions extends ToolOptions {
  /** YouTube hides its videos behind scripts, which newer builds run with our own Node.js. */
  readonly youtube: boolean;
}

/** As runTool, once yt-dlp has arrived. What fails for no known cause may work with the build that ran before. */
export async function runYtDlp(args: readonly string[], options: YtDlpOptions): Promise<ToolResult> {
  await waitForTool('yt-dlp', options.signal);
  const result = await run(ytDlpPath(), args, options);
  const fallback = hasUnknownFailure(result) && !options.signal?.aborted ? ytDlpFallback() : null;
  if (!fallback) return result;
  const again = await run(fallback.command, args, options);
  trackUsage('ytdlp_fallback', { from: fallback.from, to: fallback.to, worked: again.code === 0 });
  return again.code === 0 ? again : result;
}

/** Null for the system's own, which yt-dlp finds by itself. */
export const ffmpegForYtDlp = () => (dirname(ffmpegPath()) === '.' ? null : ffmpegPath());

function hasUnknownFailure({ code, stderr }: ToolResult): boolean {
  if (code === 0 || code === null) return false;
  const error = ytDlpError(stderr) ?? stderr;
  return siteRefusal(error) === null && failureReason(error) === 'unknown';
}

const run = async (command: string, args: readonly string[], { youtube, ...options }: YtDlpOptions) =>
  runTool(command, [...(youtube ? await scriptArgs(command) : []), ...args], options);

const FIRST_NODE = 22;
const VERSION_RUN_MS = 30_000;
/** Builds that are known to take the option. An older one is asked each time: a newer one may have come in its place. */
const takers = new Set<string>();

async function scriptArgs(command: string): Promise<string[]> {
  if (Number.parseInt(process.versions.node, 10) < FIRST_NODE) return [];
  if (!takers.has(command)) {
    const { stdout } = await runTool(command, ['--version'], { timeoutMs: VERSION_RUN_MS });
    if (!takesScriptRunner(stdout.trim())) return [];
    takers.add(command);
  }
  return ['--js-runtimes', `node:${process.execPath}`];
}

/** Older builds end at an option that they don't know. Versions are dates: they compare as text. */
const takesScriptRunner = (version: string) => /^\d{4}\.\d\d\.\d\d/.test(version) && version >= '2025.11.12';
