import { spawn } from 'node:child_process';
import { findBrowser } from '../chromium/find-browser.ts';
import { commonSwitches } from '../chromium/switches.ts';
import { systemOf } from '../chromium/system.ts';
import { openCommand } from './open-outside.ts';
import type { Command } from './run-program.ts';

/**
 * Opens a web address in the user's own browser; where there is none, in the one that draws our windows, with a
 * profile of its own. Any other address is dropped.
 */
export function openInBrowser(address: string, profileFolder: string): void {
  if (!URL.canParse(address)) return;
  const { protocol, href } = new URL(address);
  if (!['https:', 'http:'].includes(protocol)) return;
  run(openCommand(href), () => {
    const system = systemOf(process.platform);
    const switches = commonSwitches({ windowClass: 'browser', profileFolder }, process.getuid?.() === 0);
    const ours = [...switches, ...system.switches(process.env), '--no-first-run', '--no-default-browser-check'];
    run([findBrowser(system), ...ours, href], () => console.warn("[desktop] couldn't open a browser"));
  });
}

function run([program, ...args]: Command, onFailure: () => void) {
  const child = spawn(program, args, { detached: true, stdio: 'ignore' });
  child.once('error', onFailure);
  child.once('exit', (code) => code && onFailure());
  child.unref();
}
