import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { writeJsonFile } from '../core/json-file.ts';
import { runInTurn, settleSteps } from './run-steps.ts';

const later = () => new Promise((resolve) => setTimeout(resolve, 20));
const error = vi.spyOn(console, 'error').mockImplementation(() => {});

test('a step that fails cuts off neither the others nor the documents that they change', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'strovia-steps-'));
  const file = join(folder, 'a.json');
  const steps = {
    failing: () => Promise.reject(new Error('no')),
    unfilled: null,
    saving: () => later().then(() => void writeJsonFile(file, 'saved')),
  };
  await settleSteps(steps, 5000);
  expect(readFileSync(file, 'utf8')).toBe('"saved"\n');
  expect(error).toHaveBeenCalledWith('[steps] failing failed', expect.any(Error));
  rmSync(folder, { recursive: true });
});

test('quitting waits no longer than it may', async () => {
  const since = performance.now();
  await settleSteps({ endless: () => new Promise(() => {}) }, 50);
  expect(performance.now() - since).toBeLessThan(10_000);
});

test('steps in turn wait for each other', async () => {
  const log: string[] = [];
  const slow = (name: string) => () => later().then(() => log.push(name));
  await runInTurn({ first: slow('first'), second: () => log.push('second') });
  expect(log).toEqual(['first', 'second']);
});
