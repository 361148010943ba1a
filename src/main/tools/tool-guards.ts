import { spawn, spawnSync } from 'node:child_process';
import { constants, getPriority, setPriority } from 'node:os';
import { devSetting } from '../dev-settings.ts';

/** No tool outlives the application, not even when that is killed. */

const SETPRIV = ['setpriv', '--pdeathsig', 'KILL', '--'] as const;
let setprivWorks: boolean | undefined;

/** On Linux the kernel itself kills a tool that was started this way, as soon as we are gone. */
export function guardedCommand(command: string, args: readonly string[]): [string, ...string[]] {
  if (process.platform !== 'linux') return [command, ...args];
  setprivWorks ??= spawnSync(SETPRIV[0], [...SETPRIV.slice(1), 'true'], { timeout: 5000 }).status === 0;
  return setprivWorks ? [...SETPRIV, command, ...args] : [command, ...args];
}

/** setpriv's own words for a program that it could not start, whatever the language: nothing else exits like that. */
export function failedStart(code: number | null, stderr: string, command: string): 'missing' | 'blocked' | null {
  const bySetpriv = setprivWorks && stderr.startsWith('setpriv: ') && stderr.includes(command);
  if (!bySetpriv) return null;
  return code === 127 ? 'missing' : code === 126 ? 'blocked' : null;
}

const GUARD_SCRIPT = 'read -r line; kill -s KILL "$1"';

/** macOS has nothing like setpriv: a small shell waits until our end of its pipe closes, and kills the tool then. */
export function startToolGuard(pid: number): () => void {
  if (process.platform !== 'darwin') return () => {};
  const guard = spawn('/bin/sh', guardArgs(pid), { stdio: ['pipe', 'ignore', 'ignore'] });
  guard.on('error', (error) => console.warn("[tools] couldn't start a tool's guard:", error));
  guard.stdin.on('error', () => {});
  return () => guard.kill('SIGKILL');
}

function guardArgs(pid: number): string[] {
  if (!Number.isInteger(pid) || pid <= 1) throw new Error(`not a tool's process id: ${pid}`);
  return ['-c', GUARD_SCRIPT, 'strovia-guard', String(pid)];
}

export function lowerPriority(pid: number) {
  if (devSetting('STROVIA_TOOL_PRIORITY') === 'normal') return;
  const { PRIORITY_BELOW_NORMAL } = constants.priority;
  try {
    if (getPriority(pid) < PRIORITY_BELOW_NORMAL) setPriority(pid, PRIORITY_BELOW_NORMAL);
  } catch (error) {
    console.warn("[tools] couldn't lower a tool's priority:", error);
  }
}
