import { type Command, runProgram } from './run-program.ts';

/** Where each system keeps the wish, and the answer that means "less motion". */
const QUERIES: Partial<Record<string, readonly [Command, RegExp]>> = {
  linux: [['gsettings', 'get', 'org.gnome.desktop.interface', 'enable-animations'], /^false/],
  darwin: [['/usr/bin/defaults', 'read', 'com.apple.universalaccess', 'reduceMotion'], /^1/],
  win32: [['reg.exe', 'query', 'HKCU\\Control Panel\\Desktop\\WindowMetrics', '/v', 'MinAnimate'], /REG_SZ\s+0/],
};

/** Whether the user asked the system for less motion; a system that doesn't know the setting has no such wish. */
export async function reducedMotionWanted(): Promise<boolean> {
  const [command, wanted] = QUERIES[process.platform] ?? [];
  if (!command || !wanted) return false;
  return wanted.test(await runProgram(command).catch(() => ''));
}
