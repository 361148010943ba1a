import { runDetached } from './start-after-this-run.ts';

const WATCH = `n=0
while kill -0 "$1" 2>/dev/null; do
  n=$((n + 1)); [ "$n" -gt "$2" ] && { kill -s KILL "$1"; exit; }; sleep 0.2
done`;

/** Kills a process that hasn't ended by itself after so many seconds. */
export function killAfter(pid: number, seconds: number) {
  // A shell of its own would show a window there.
  if (process.platform === 'win32') return;
  runDetached(['/bin/sh', '-c', WATCH, 'kill-after', String(pid), String(5 * seconds)]);
}
