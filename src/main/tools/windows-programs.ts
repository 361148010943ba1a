import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { win32 } from 'node:path';
import { settingsEnvironment } from '../dev-settings.ts';

/** A program of Windows itself: found by its name alone, it could be anybody's. */
export const windowsProgram = (name: string) =>
  win32.join(settingsEnvironment().SystemRoot || 'C:\\Windows', 'System32', name);

const QUIT_LIMIT_MS = 5000;

const isRunning = ({ pid, exitCode, signalCode }: ChildProcess) =>
  pid !== undefined && exitCode === null && signalCode === null;

const endArgs = (tools: readonly ChildProcess[]) => [...tools.flatMap(({ pid }) => ['/pid', `${pid}`]), '/t', '/f'];

/** Ends a tool with the programs that it has started: yt-dlp and streamlink are two processes each on Windows. */
export function endWithChildren(tool: ChildProcess) {
  if (!isRunning(tool)) return;
  const ending = spawn(windowsProgram('taskkill.exe'), endArgs([tool]), { stdio: 'ignore', windowsHide: true });
  const endAlone = () => void tool.kill();
  ending.once('error', endAlone);
  ending.once('exit', (code) => code !== 0 && endAlone());
}

/** At a quit: Windows would end taskkill with us, and leave the tools' own programs behind. */
export function endAllAndWait(tools: Iterable<ChildProcess>) {
  const running = [...tools].filter(isRunning);
  if (running.length === 0) return;
  const options = { stdio: 'ignore', windowsHide: true, timeout: QUIT_LIMIT_MS } as const;
  const { status } = spawnSync(windowsProgram('taskkill.exe'), endArgs(running), options);
  if (status !== 0) for (const tool of running) tool.kill();
}
