import { readFileSync } from 'node:fs';

const read = (path: string) => {
  try {
    return readFileSync(path, 'utf8');
  } catch {
    // It has ended.
    return '';
  }
};

/** The processes that one has started, whose command line holds a name. */
export const childProcesses = (pid: number, name: string): number[] =>
  read(`/proc/${pid}/task/${pid}/children`)
    .split(' ')
    .filter((child) => read(`/proc/${child}/cmdline`).includes(name))
    .map(Number);
