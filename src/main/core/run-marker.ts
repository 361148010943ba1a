import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { inUserData } from './user-data.ts';

/** How the run before this one ended: "shutdown" when the system ended it along with itself. */
export type LastExit = 'clean' | 'shutdown' | 'unexpected';

/** The file is there while the application runs, and gone after a clean quit. */
const file = () => inUserData('running');
let decided: LastExit = 'clean';
let isKept = false;

export const lastExit = () => decided;

export function readRunMarker() {
  decided = endOf(read());
  isKept = false;
  writeRunMarker('running');
}

const endOf = (marker: string | null): LastExit => {
  if (marker === null) return 'clean';
  return marker.trim() === 'shutdown' ? 'shutdown' : 'unexpected';
};

function read(): string | null {
  try {
    return readFileSync(file(), 'utf8');
  } catch {
    return null;
  }
}

function writeRunMarker(state: 'running' | 'shutdown') {
  try {
    writeFileSync(file(), state);
  } catch (error) {
    console.warn("[run-marker] couldn't write:", error);
  }
}

/** The system is going down, and may end this run before it has quit. */
export const markShutdown = () => writeRunMarker('shutdown');

/** This run ends in good order, but nobody wanted it to: the next one is to tell. */
export const keepRunMarker = () => {
  isKept = true;
};

export function clearRunMarker() {
  if (isKept) return;
  try {
    rmSync(file(), { force: true });
  } catch (error) {
    console.warn("[run-marker] couldn't clear:", error);
  }
}
