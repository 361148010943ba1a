import { setTimeout as sleep } from 'node:timers/promises';
import { TestRunner } from 'vitest';

/** Vitest limits tests and their hooks, but not what a file does while it is loaded. */
export default class extends TestRunner {
  override async importFile(...[path, source]: Parameters<TestRunner['importFile']>) {
    const loaded = new AbortController();
    const late = sleep(this.config.testTimeout, 'late', { signal: loaded.signal }).catch(() => {});
    const first = await Promise.race([super.importFile(path, source), late]).finally(() => loaded.abort());
    if (first === 'late') throw new Error(`${path} is still loading`);
  }
}
