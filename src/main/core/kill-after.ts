import { runDetached, STARTER_RUNS } from './start-after-this-run.ts';

/** For /bin/sh: kills the process "$1" that started the shell if it still runs after "$2" seconds. */
export const WATCH_STARTER = `n=0
while ${STARTER_RUNS}; do
  n=$((n + 1)); [ "$n" -gt "$(($2 * 5))" ] && { kill -s KILL "$1"; exit; }; sleep 0.2
done`;

/** Kills this process if it hasn't ended by itself after so many seconds. */
export function killAfter(seconds: number) {
  // A shell of its own would show a window there.
  if (process.platform === 'win32') return;
  runDetached(['/bin/sh', '-c', WATCH_STARTER, 'kill-after', String(process.pid), String(seconds)]);
}
