import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** For tests: an unlocked keyring of their own on the message bus that they have started. Answers how to end it. */
export function startStandInKeyring() {
  const home = mkdtempSync(join(tmpdir(), 'keyring-'));
  const daemon = spawn('gnome-keyring-daemon', ['--foreground', '--unlock', '--components=secrets'], {
    env: { ...process.env, HOME: home, XDG_DATA_HOME: home, XDG_RUNTIME_DIR: home },
    stdio: ['pipe', 'ignore', 'ignore'],
  });
  daemon.stdin.end('password');
  return async () => {
    daemon.kill();
    await once(daemon, 'exit');
    rmSync(home, { recursive: true, force: true });
  };
}
