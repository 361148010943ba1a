import { existsSync } from 'node:fs';
import { runTool, ToolMissingError } from '../../tools/run-tool.ts';
import { ensureToolFile } from '../../tools/tool-downloads.ts';
import { isOurOwn, WHISPER_SERVER_FILE, whisperServerPath } from '../../tools/tool-paths.ts';
import { captionsMachine, checkGraphicsCard } from '../models/graphics-card.ts';

const HELP_LIMIT_MS = 20_000;

/** Only good news is kept: a busy computer may just have taken too long. */
let ownProgramRan = false;

/** Waits for whisper-server where it is downloaded, and fails where there is none that this computer can run. */
export async function ensureWhisperProgram(signal: AbortSignal | undefined) {
  await ensureToolFile('whisper', WHISPER_SERVER_FILE, signal);
  const path = whisperServerPath();
  const isThere = isOurOwn(path) ? await ownProgramRuns(path) : existsSync(path);
  if (!isThere) throw new ToolMissingError(path);
}

/** The program of source builds needs a processor with AVX2, and libraries that older systems don't have. */
async function ownProgramRuns(path: string): Promise<boolean> {
  if (ownProgramRan) return true;
  await checkGraphicsCard();
  if (captionsMachine()?.avx2 === false) return false;
  const { code } = await runTool(path, ['--help'], { timeoutMs: HELP_LIMIT_MS });
  ownProgramRan = code === 0;
  return ownProgramRan;
}
