import type { ChildProcess } from 'node:child_process';
import { endAllAndWait, endWithChildren } from './windows-programs.ts';

const running = new Set<ChildProcess>();
/** Those that end when their standard input closes. */
const stoppedByInput = new WeakSet<ChildProcess>();
const askedToStop = new WeakSet<ChildProcess>();

export function trackTool(tool: ChildProcess, options: { stopByInput?: boolean } = {}) {
  running.add(tool);
  if (options.stopByInput) stoppedByInput.add(tool);
  tool.once('close', () => running.delete(tool));
  tool.once('error', () => running.delete(tool));
}

/** Such a tool is killed at once: it would only delay its end. */
export const hasNothingToSave = (tool: ChildProcess) => void askedToStop.add(tool);

/** Asks a tool to stop; asked again, it is killed. */
export function stopTool(tool: ChildProcess) {
  if (stoppedByInput.has(tool)) {
    tool.stdin?.end();
    return;
  }
  signalTool(tool, askedToStop.has(tool) ? 'SIGKILL' : 'SIGTERM');
  askedToStop.add(tool);
}

/** Reaches the programs too that a tool has started: each tool leads a process group of its own. */
export function signalTool(tool: ChildProcess, signal: NodeJS.Signals) {
  if (!tool.pid) return;
  if (process.platform === 'win32') return endWithChildren(tool);
  try {
    process.kill(-tool.pid, signal);
  } catch {
    // They have all ended.
  }
}

/** When the application ends. */
export function stopAllTools() {
  if (process.platform === 'win32') return endAllAndWait(running);
  for (const tool of running) stopTool(tool);
}
