import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, isAbsolute, join } from 'node:path';
import type { System } from './system.ts';

const canRun = (path: string) => {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
};

/** The path of the browser that draws our windows. */
export function findBrowser(system: System, environment = process.env): string {
  const folders = (environment.PATH ?? '').split(delimiter).filter(Boolean);
  for (const browser of system.browsers(environment)) {
    const paths = isAbsolute(browser) ? [browser] : folders.map((folder) => join(folder, browser));
    const found = paths.find(canRun);
    if (found) return found;
  }
  throw new Error('No browser was found: install Chromium, Chrome, Edge or Brave.');
}
