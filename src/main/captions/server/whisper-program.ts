import { existsSync } from 'node:fs';
import { runTool, ToolMissingError } from '../../tools/run-tool.ts';
import { ensureToolFile } from '../../tools/tool-downloads.ts';
import { isOurOwn, WHISPER_SERVER_FILE, whisperServerPath } from '../../tools/tool-paths.ts';
import { captionsMachine, checkGraphicsCard } from '../models/graphics-card.ts';

const HELP_LIMIT_MS = 20_000;

let ownProgramRuns: Promise<boolean> | null = null;

/** Waits for whisper-server where it is downloaded, and fails where there is none that this computer can run. */
export async function ensureWhisperProgram(signal: AbortSignal | undefined) {
  await ensureToolFile('whisper', WHISPER_SERVER_FILE, signal);
  const path = whisperServerPath();
  if (isOurOwn(path)) ownProgramRuns ??= runsHere(path);
  const isThere = isOurOwn(path) ? await ownProgramRuns : existsSync(path);
  if (!isThere) throw new ToolMissingError(path);
}

/** The program of source builds needs a processor with AVX2, and libraries that older systems don't have. */
async function runsHere(path: string): Promise<boolean> {
  await checkGraphicsCard();
  if (captionsMachine()?.avx2 === false) return false;
  const { code } = await runTool(path, ['--help'], { timeoutMs: HELP_LIMIT_MS });
  return code === 0;
}
